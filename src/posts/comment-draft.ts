import { render } from '../shell/page/render';
import type { CommentPicture, PickedSticker } from '../shell/state/compose';
import { ui } from '../shell/state/ui';
import { releaseAddress } from './picked-files';

/** A comment carries so many pictures, and as many stickers. */
const MOST = 3;

export function draftPictures(): readonly CommentPicture[] {
  const one = ui.commentImg ? [ui.commentImg] : [];
  return (ui.commentImgs ?? one).slice(0, MOST);
}

export function draftStickers(): readonly PickedSticker[] {
  return ui.commentStickers.slice(0, MOST);
}

export function setDraftPictures(pictures: readonly CommentPicture[]): void {
  ui.commentImgs = [...pictures];
  ui.commentImg = pictures[0] ?? null;
}

export function canAddPicture(): boolean {
  return draftPictures().length < MOST;
}

export function canAddSticker(): boolean {
  return draftStickers().length < MOST;
}

/** Large photos take a moment, in which the member goes on writing. Each tells whether it could be read. */
export const comingPictures = new Set<Promise<boolean>>();

/** Also calls off a sending that still waits for the pictures: what is sent must be what is seen. */
export function removePicture(index: number): void {
  const pictures = draftPictures();
  releaseAddress(pictures[index] ?? null);
  setDraftPictures(pictures.filter((_, i) => i !== index));
  ui.commentUploading = false;
  render();
}

export function removeSticker(index: number): void {
  ui.commentStickers = ui.commentStickers.filter((_, i) => i !== index);
  render();
}

/** What was chosen for one post does not wait below the next, whichever way leads there. */
export function forgetOthersPicks(): void {
  if (ui.picksFor === ui.postId) return;
  if (ui.picksFor) {
    forgetPictures();
    ui.commentStickers = [];
  }
  ui.picksFor = ui.postId;
}

/** Pictures belong to the post for which they were chosen. */
export function forgetPictures(): void {
  draftPictures().forEach(releaseAddress);
  setDraftPictures([]);
  comingPictures.clear();
  ui.commentUploading = false;
}

/** Takes out what has been sent. What the member has added meanwhile stays. */
export function takeSent(
  pictures: readonly CommentPicture[],
  stickers: readonly PickedSticker[],
): void {
  setDraftPictures(draftPictures().filter((one) => !pictures.includes(one)));
  ui.commentStickers = ui.commentStickers.filter((one) => !stickers.includes(one));
}
