import { chooseFile } from '../core/files/choose-file';
import { isKind } from '../media/pick/file-kinds';
import { askAboutGif } from '../media/pick/gif-question';
import { readStill } from '../media/pick/read-media';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import type { CommentPicture } from '../shell/state/compose';
import { ui } from '../shell/state/ui';
import {
  canAddPicture,
  comingPictures,
  draftPictures,
  setDraftPictures,
  unsent,
} from './comment-draft';
import { pickedGif, releaseAddress } from './picked-files';

/** Lets the member choose a picture for the comment that is being written. */
export async function pickCommentImage(): Promise<void> {
  const { postId } = ui;
  const file = await chooseFile('image/*');
  if (!file) return;
  const add = (picture: CommentPicture): void => addCommentImage(postId, picture);
  if (!isKind('picture', file)) {
    toast('请选择图片');
  } else if (isKind('gif', file)) {
    askAboutGif({
      moving: '评论里会显示会动的图片。',
      still: '体积更小，但不会动。',
      keep: () => add(pickedGif(file)),
      stop: () => addStill(file, add),
    });
  } else {
    addStill(file, add);
  }
}

function addStill(file: File, add: (picture: string) => void): void {
  const coming = readStill(file).then((picture) => {
    comingPictures.delete(coming);
    if (picture) add(picture);
    return picture !== null;
  });
  comingPictures.add(coming);
}

/** Its comment may have been sent already, and its member be reading another post. */
function addCommentImage(postId: string | null, picture: CommentPicture): void {
  const picks = ui.postId === postId ? ui : unsent.get(postId);
  if (!picks || !canAddPicture(picks)) {
    releaseAddress(picture);
    if (picks) toast('评论最多发 3 张图片');
    return;
  }
  setDraftPictures([...draftPictures(picks), picture], picks);
  render();
}
