import { ask, offers } from '../../core/base/native';
import { texts } from '../../core/base/read';
import { WEB } from '../../core/base/settings';
import { readStored, writeStored } from '../../core/base/storage';
import { Store } from '../../core/document/store';
import { toast } from '../frame/toast';
import { whenFree } from '../frame/when-free';
import { renderQuietly } from '../page/render';
import { isOwnCopy } from '../phone/copy';
import { fetchPost } from '../sync/fetch-post';
import { invitationIn, isQuizOpen, showLinkedPost } from './deep-links';

const OPENED_KEY = 'qnl.clipOpenedPosts.v1';
const OPENED_MOST = 100;

/** The page that the member returns to settles first. */
const OPEN_AFTER = 500;
/** A shorter look at another app copies nothing. */
const AWAY = 1200;

const POST_LINK = new RegExp(`${escapePattern(WEB.replace(/^\w+:\/\//, ''))}/p/([\\w-]+)`, 'i');

let hiddenAt = 0;

export function noteHidden(): void {
  hiddenAt = Date.now();
}

export function checkClipboardAfterResume(): void {
  // Phones show the clipboard only to the app that has the focus, and it comes a moment after the screen.
  if (!document.hasFocus()) return;
  const isBack = hiddenAt > 0 && Date.now() - hiddenAt >= AWAY;
  hiddenAt = 0;
  if (isBack) checkClipboardPost();
}

/** Opens a link to a post, or an invitation to the quiz, that was copied in another app. Each once. */
export function checkClipboardPost(): void {
  if (!offers('readClipboard')) return;
  const copied = ask('readClipboard') ?? '';
  const invitation = invitationIn(copied);
  const postId = POST_LINK.exec(copied)?.[1];
  if (invitation) {
    openOnce(`quiz:${invitation}`, copied, () => openInvitation(invitation), isQuizOpen);
  } else if (postId) {
    openOnce(postId, copied, () => openPost(postId));
  }
}

/** Where nothing can be stored, at least this run remembers. */
const takenNow = new Set<string>();

const opened = (): string[] => texts(readStored(OPENED_KEY));

function openOnce(
  link: string,
  copied: string,
  open: () => void,
  isOpen?: typeof isQuizOpen,
): void {
  if (takenNow.has(link) || opened().includes(link)) return;
  takenNow.add(link);
  if (isOwnCopy(copied)) {
    noteOpened(link);
    return;
  }
  const show = (): void => {
    // Noted only now, for the phone may end the app while the link still waits.
    noteOpened(link);
    open();
  };
  whenFree(show, OPEN_AFTER, isOpen);
}

function noteOpened(link: string): void {
  writeStored(OPENED_KEY, [link, ...opened()].slice(0, OPENED_MOST));
}

function openInvitation(invitation: string): void {
  if (!window.QNL_OPEN_QUIZ) return;
  window.QNL_OPEN_QUIZ(invitation);
  toast('已读取剪贴板里的答题邀请');
}

function openPost(postId: string): void {
  showLinkedPost(postId);
  toast('已打开剪贴板里的帖子');
  if (!Store.findPost(postId)) fetchPost(postId).then(renderQuietly, () => {});
}

function escapePattern(plain: string): string {
  return plain.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
}
