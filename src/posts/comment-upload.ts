import { API } from '../core/api';
import { sameAccount } from '../core/server/connection';
import { UNREADABLE } from '../media/pick/read-media';
import { toast, toastError } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import type { CommentPicture } from '../shell/state/compose';
import { ui } from '../shell/state/ui';
import { isOpenPost } from '../shell/state/where';
import { comingPictures, draftPictures, setDraftPictures } from './comment-draft';
import { isStored, releaseAddress } from './picked-files';

let runs = 0;
let uploadingFor: string | null = null;

/** The member has taken a picture out and sent the rest: what still goes up has nothing to say any more. */
export function overtakeUpload(): void {
  if (uploadingFor === ui.postId) runs++;
}

/**
 * Brings the pictures of the draft to the server, one after the other, and returns their addresses there.
 * Null when the comment cannot go on from here: an upload failed, or the member has turned to something else.
 */
export async function uploadPictures(): Promise<string[] | null> {
  if (!API.isRemote()) {
    toast('评论图片需要连接服务器后使用');
    return null;
  }
  const run = ++runs;
  const { postId } = ui;
  uploadingFor = postId;
  const isMine = sameAccount();
  ui.commentUploading = true;
  render();

  const addresses = new Map<CommentPicture, string>();
  let pictures: readonly CommentPicture[] = [];
  let trouble: unknown;
  try {
    const wereRead = await Promise.all(comingPictures);
    if (wereRead.includes(false)) throw new Error(UNREADABLE);
    pictures = draftPictures();
    for (const picture of pictures) addresses.set(picture, await upload(picture));
  } catch (error) {
    trouble = error;
  }
  if (run !== runs || !isMine()) return null;

  // Else the draft that stands there now is another one.
  const isSameDraft = isOpenPost(postId) && ui.commentUploading;
  ui.commentUploading = false;
  if (!isSameDraft) {
    toast('评论发送失败');
    return null;
  }
  if (!trouble) {
    setDraftPictures(draftPictures().map((one) => addresses.get(one) ?? one));
    // Only now: a picture after them might have failed, and they would have to be shown again.
    pictures.forEach(releaseAddress);
  }
  render();
  if (trouble) toastError(trouble, '图片上传失败，请重试');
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
