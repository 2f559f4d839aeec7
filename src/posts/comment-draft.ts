import { render } from '../shell/page/render';
import { belongings } from '../shell/state/belongings';
import type { CommentPicture, PickedSticker } from '../shell/state/compose';
import { type Ui, ui } from '../shell/state/ui';
import { giveUpPicks } from '../shell/words/unsent-comment';
import { releaseAddress } from './picked-files';

/** A comment carries so many pictures, and as many stickers. */
const MOST = 3;

type Picks = Pick<Ui, 'commentImg' | 'commentImgs' | 'commentStickers' | 'commentUploading'> &
  Partial<Pick<Ui, 'replyTo'>>;

/**
 * What goes with comments that were sent with pictures and have not arrived, by post. It stands in the bar while
 * the post is open, and waits here while others are.
 */
export const unsent = new Map<string | null | undefined, Picks>();
belongings.push(() => unsent.clear());

export function draftPictures({
  commentImg,
  commentImgs,
}: Omit<Picks, 'commentStickers'> = ui): readonly CommentPicture[] {
  return (commentImgs ?? (commentImg ? [commentImg] : [])).slice(0, MOST);
}

export function draftStickers(): readonly PickedSticker[] {
  return ui.commentStickers.slice(0, MOST);
}

export function setDraftPictures(pictures: readonly CommentPicture[], picks: Picks = ui): void {
  picks.commentImgs = [...pictures];
  picks.commentImg = pictures[0] ?? null;
}

export function canAddPicture(picks?: Picks): boolean {
  return draftPictures(picks).length < MOST;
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
  if (!ui.commentImg) unsent.delete(ui.postId);
  giveUpPicks(ui.postId);
  render();
}

export function removeSticker(index: number): void {
  ui.commentStickers = ui.commentStickers.filter((_, i) => i !== index);
  giveUpPicks(ui.postId);
  render();
}

/** What was chosen for one post does not wait below the next, whichever way leads there. */
export function forgetOthersPicks(): void {
  const { picksFor, postId, commentStickers, commentUploading = false, replyTo } = ui;
  if (picksFor === postId) return;
  forgetPictures();
  if (unsent.has(picksFor)) {
    const commentImgs = [...draftPictures()];
    unsent.set(picksFor, { commentImgs, commentStickers, commentUploading, replyTo });
  } else {
    giveUpPicks(picksFor);
  }
  const { commentImgs = [], ...others } = unsent.get(postId) ?? { commentStickers: [] };
  setDraftPictures(commentImgs);
  Object.assign(ui, { commentUploading: false, replyTo: null, ...others, picksFor: postId });
  if (unsent.has(postId)) unsent.set(postId, ui);
}

/** Pictures belong to the post for which they were chosen, and wait only for a comment that was sent. */
export function forgetPictures(): void {
  comingPictures.clear();
  if (unsent.has(ui.picksFor)) return;
  draftPictures().forEach(releaseAddress);
  setDraftPictures([]);
}

/** Takes out what has been sent. What the member has added meanwhile stays. */
export function takeSent(
  postId: string,
  pictures: readonly CommentPicture[],
  stickers: readonly PickedSticker[],
): void {
  const picks = unsent.get(postId) ?? (ui.picksFor === postId && ui);
  if (!picks) return;
  unsent.delete(postId);
  setDraftPictures(
    draftPictures(picks).filter((one) => !pictures.includes(one)),
    picks,
  );
  picks.commentStickers = picks.commentStickers.filter((one) => !stickers.includes(one));
}
