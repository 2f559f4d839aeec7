import { G } from '../../core/base/app';
import { attempt } from '../../core/base/attempt';
import { text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { toast, toastError } from '../frame/toast';
import { whenFree } from '../frame/when-free';
import { go } from '../page/navigate';
import { ui } from '../state/ui';
import { isAtSignIn } from '../state/where';
import { fetchPost } from '../sync/fetch-post';

/** Links open after the first screen has settled. */
const SETTLED = 500;

/** Opens a shared post. Whether the id can be one; what becomes of it shows later. */
function openPostLink(given: unknown): boolean {
  const id = text(given);
  if (!/^p\d{6,}$/.test(id)) return false;
  void openPost(id);
  return true;
}

async function openPost(id: string): Promise<void> {
  if (Store.findPost(id)) {
    showLinkedPost(id);
    return;
  }
  // Whoever follows a link has left the sentence they were in.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  const gone = '这条帖子已删除或不存在';
  try {
    // By now they may write something else, or have signed in as somebody whose posts are not here yet.
    if (await fetchPost(id)) whenFree(() => openPost(id));
    else toast(gone);
  } catch (error) {
    toastError(error, gone);
  }
}

/** Whoever has no account yet reads it as a guest, whom every control asks to sign in. */
export function showLinkedPost(postId: string): void {
  if (isAtSignIn() && !ui.freshAccount) G.handleAction?.('guest-mode', null);
  go('postDetail', { postId });
}

/** An invitation to the challenge quiz, as links and shared texts carry it. */
const INVITATION = /qinv_[A-Za-z\d]{8,40}/;

/** The first that stands in a text. */
export function invitationIn(words: string): string | undefined {
  return INVITATION.exec(words)?.[0];
}

/** Keeps an invitation and opens the quiz with it. */
export function openQuizLink(given: unknown): void {
  const invitation = text(given).trim();
  if (invitationIn(invitation) !== invitation) {
    toast('邀请链接无效或已过期');
    return;
  }
  Store.get().quizInvite = invitation;
  Store.saveNow();
  G.Quiz?.open?.(invitation);
}

export const isQuizOpen = (): boolean | undefined => G.Quiz?.isOpen?.();

/** A link that started the app is in its address. It is taken out, so that a reload opens it no more. */
export function openPostFromHash(): void {
  openFromHash(/#post=([\w-]+)/, openPostLink);
}

export function openQuizFromHash(): void {
  openFromHash(/#quiz_invite=(\w+)/, openQuizLink);
}

function openFromHash(form: RegExp, open: (value: string) => void): void {
  const value = form.exec(location.hash)?.[1];
  if (!value) return;
  // Some web views refuse this for local pages; the link must open all the same.
  attempt(() => history.replaceState(history.state, '', location.pathname + location.search));
  setTimeout(() => open(value), SETTLED);
}

/** Remembers who invited the member to the journey; its pages read it. */
export function captureTravelInvite(): void {
  const { search, hash } = location;
  const token =
    /[?&]travel_token=([\w-]+)/.exec(search)?.[1] ?? /travel_token=([\w-]+)/.exec(hash)?.[1];
  if (!token) return;
  Store.get().inviteFrom = token;
  Store.save();
}

/** The shell hands over links that are tapped while the app runs. */
export function bindDeepLinks(): void {
  window.QNL_OPEN_POST = openPostLink;
  window.QNL_OPEN_QUIZ = openQuizLink;
}

declare global {
  interface Window {
    QNL_OPEN_POST?: (id: unknown) => boolean;
    QNL_OPEN_QUIZ?: (invitation: unknown) => void;
  }
}
