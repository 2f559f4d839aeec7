import { API } from '../../core/api';
import { VERSION } from '../../core/base/identity';
import { record } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { readAccount } from '../../core/readers/read-account';
import { sameAccount } from '../../core/server/connection';
import { wait } from '../../core/server/http';
import { refusalOf } from '../../core/server/request';
import { toast } from '../frame/toast';
import { maybeBirthdaySplash } from '../news/birthday-splash';
import { maybeAnnounce, maybePolicyNotice } from '../news/notices';
import { checkUpdate } from '../news/update';
import { loadDrafts } from '../page/drafts';
import { render, renderSoon } from '../page/render';
import { change, ui } from '../state/ui';
import { applyMe } from '../sync/account';
import { startChatPoll } from '../sync/chat-poll';
import { decideView } from '../sync/first-view';
import { endFormerDay } from '../sync/new-day';
import { pruneLocal } from '../sync/prune';
import { remotePull } from '../sync/pull';
import { isSessionOver, leaveForSignIn } from '../sync/session-over';
import { hideBoot, showBoot } from './boot-mask';

/** Longest wait for the account while there is nothing to show. */
const PATIENCE = 8000;

/**
 * The start with a server. A known account sees its stored screens at once, and the server's answer
 * brings them up to date; everybody else waits behind the mask until it is clear who they are.
 */
export async function bootRemote(): Promise<void> {
  pruneLocal();
  endFormerDay();
  forgetInstalledUpdate();
  const isMine = sameAccount();
  const entered = API.me().then((account) => {
    liftMask();
    // Otherwise somebody else has signed in, or this account was signed out.
    if (isMine()) enter(account);
  });
  let lists: Promise<void> | undefined;
  if (hasAccount()) {
    lists = remotePull().catch(() => {});
    decideView();
    hideBoot();
  } else {
    // Fetched beside the account too, but of no use before it is known whose they are.
    if (API.token) lists = remotePull({ after: entered });
    waitBehindMask();
  }
  try {
    await Promise.all([entered, lists]);
    if (isMine()) renderSoon();
  } catch (error) {
    liftMask();
    if (isMine()) explain(error);
  }
}

function enter(account: unknown): void {
  // A hotel's Wi-Fi, for one, answers in the server's place.
  if (!readAccount(account)?.uid) throw new Error('The reply names no account.');
  const isNew = !hasAccount();
  applyMe(account);
  // Until now nobody knew whose drafts were to be loaded.
  if (isNew) loadDrafts();
  ui.guest = false;
  hideBoot();
  decideView(true);
  maybeAnnounce();
  setTimeout(maybePolicyNotice, 450);
  setTimeout(maybeBirthdaySplash, 900);
  void checkUpdate();
  startChatPoll();
}

function explain(error: unknown): void {
  const isOver = isSessionOver(error);
  const staysIn = !isOver && hasAccount();
  if (staysIn) decideView(true);
  else openSignIn();
  // Of a ban the member reads in a dialog, which would open again with every further answer.
  if (isOver || refusalOf(error).data.banned) return;
  if (!staysIn) {
    toast('暂时连不上服务器，请检查网络后重试');
    return;
  }
  toast('网络连接不稳定，先显示本地缓存，正在自动重试');
  void enterLater();
}

const TRY_AGAIN = 5000;

/** Until the account has come nothing asks for new messages, and some phones hear of them in no other way. */
async function enterLater(): Promise<void> {
  const isMine = sameAccount();
  await wait(TRY_AGAIN);
  const reply = document.hidden ? null : await API.me().catch((error: unknown) => ({ error }));
  if (!isMine()) return;
  if (readAccount(reply)?.uid) enter(reply);
  else if (isSessionOver(record(reply).error)) leaveForSignIn();
  else await enterLater();
}

let waiting = 0;

function waitBehindMask(): void {
  showBoot('正在登录…');
  waiting = window.setTimeout(() => {
    liftMask();
    openSignIn();
    toast('网络较慢，请登录后重试');
  }, PATIENCE);
}

/** Only the start's own wait: the mask may cover a sign-in by now. */
function liftMask(): void {
  if (!waiting) return;
  clearTimeout(waiting);
  waiting = 0;
  hideBoot();
}

let isAtDoor = false;

/** Whoever has had the sign-in page already is not torn out of the form, or of a look around. */
function openSignIn(): void {
  if (!isAtDoor) change({ view: 'auth', authMode: 'login' });
  isAtDoor = true;
  render();
}

/** One whose screens may be shown before the server has answered. */
function hasAccount(): boolean {
  const { me, settings } = Store.get();
  return Boolean(me.uid && me.name && !settings.signedOut);
}

/** The version that had to be installed is running now, or another one is: the server decides anew. */
function forgetInstalledUpdate(): void {
  const { settings } = Store.get();
  if (!settings.forceVersion || settings.forceVersion === VERSION) return;
  settings.forceVersion = '';
  change({ forceUpdate: false, forceVersion: '', updateInfo: null });
  Store.save();
}
