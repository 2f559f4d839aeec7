import { API } from '../core/api';
import { toast, toastError } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import type { CommentPicture } from '../shell/state/compose';
import { ui } from '../shell/state/ui';
import { isOpenPost } from '../shell/state/where';
import { comingPictures, draftPictures, setDraftPictures, unsent } from './comment-draft';
import { isStored, releaseAddress } from './picked-files';

let runs = 0;

/** A picture could not be read, and its member has been told why. */
const UNREAD = new Error();

/**
 * Brings the pictures of a comment to the server, one after the other, and returns their addresses there. Its
 * member may read something else meanwhile. Null when it cannot go on from here: an upload failed, a picture was
 * taken out, or the account has been left.
 */
export async function uploadPictures(postId: string): Promise<string[] | null> {
  if (!API.isRemote()) {
    toast('评论图片需要连接服务器后使用');
    return null;
  }
  const run = ++runs;
  ui.commentUploading = run;
  render();
  const picksNow = () => {
    const picks = unsent.get(postId);
    return picks?.commentUploading === run ? picks : null;
  };

  const addresses = new Map<CommentPicture, string>();
  let pictures: readonly CommentPicture[] = [];
  let trouble: unknown;
  try {
    const wereRead = await Promise.all(comingPictures);
    if (wereRead.includes(false)) throw UNREAD;
    pictures = draftPictures(picksNow() ?? {});
    for (const picture of pictures) {
      if (picksNow()) addresses.set(picture, await upload(picture));
    }
  } catch (error) {
    trouble = error;
  }
  const picks = picksNow();
  if (!picks) return null;

  picks.commentUploading = false;
  const isOpen = isOpenPost(postId);
  if (!trouble) {
    setDraftPictures(
      draftPictures(picks).map((one) => addresses.get(one) ?? one),
      picks,
    );
    // Only now: a picture after them might have failed, and they would have to be shown again.
    pictures.forEach(releaseAddress);
  }
  if (isOpen) render();
  if (trouble && !isOpen) toast('评论发送失败');
  else if (trouble && trouble !== UNREAD) toastError(trouble, '图片上传失败，请重试');
  return trouble ? null : pictures.flatMap((one) => addresses.get(one) ?? []);
}

async function upload(picture: CommentPicture): Promise<string> {
  if (isStored(picture)) return picture;
  const { url } = await (typeof picture === 'string'
    ? API.uploadImage(picture)
    : API.uploadImageBlob(picture.__gifFile));
  if (!isStored(url)) throw new Error('图片上传失败');
  return url;
}
