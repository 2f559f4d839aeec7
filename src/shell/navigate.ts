import { G } from '../core/app';
import { attempt } from '../core/attempt';
import { stashChatDraft } from './chat-draft';
import { pageKey } from './page-key';
import { maybePeerLowNotice } from './peer-notice';
import { render } from './render';
import { type NavEntry, ui } from './ui';
import type { Tab, View } from './views';

/** A parameter that is given is written, also as null; one that is not given stays as it is. */
export interface NavParams {
  chatId?: string | null;
  postId?: string | null;
  profileUid?: string | null;
  tab?: Tab;
}

/** Opens a view; `goBack` returns to the one being left. */
export function go(view: View, params: NavParams = {}): void {
  if (isShown(view, params)) return;
  leaveChat();
  if (view === 'zhiri' && ui.view !== 'zhiri') armHutHistory();
  ui.stack.push(hereNow());
  applyView(view, params);
}

/** Switches to a view without remembering the one being left. */
export function applyView(view: View, params: NavParams = {}): void {
  const from = ui.view;
  if (from !== view) {
    if (from === 'thanks') G.stopThanksBgm?.();
    if (from === 'zhiri') attempt(() => G.Zhiri?.stopAudio?.());
    if (from === 'compose') attempt(() => G.stopComposeAudioPreview?.());
  }
  stashChatDraft();
  const otherPost = params.postId !== undefined && params.postId !== ui.postId;
  if (otherPost || view !== 'postDetail') ui.replyTo = null;

  ui.view = view;
  G.stopAudioBus?.();
  if (view === 'compose' && from !== 'compose') attempt(() => G.restoreComposeDraft?.());
  if (params.chatId !== undefined) ui.chatId = params.chatId;
  if (params.postId !== undefined) ui.postId = params.postId;
  if (params.profileUid !== undefined) ui.profileUid = params.profileUid;
  if (params.tab !== undefined) ui.tab = params.tab;
  if (OPENS_AT_TOP.has(view)) ui.scrollMemo = { ...ui.scrollMemo, [pageKey()]: 0 };

  G.syncActiveChat?.();
  render();
  if (view === 'chat') maybePeerLowNotice(ui.chatId);
}

export function goBack(): void {
  if (ui.view === 'thanks') G.stopThanksBgm?.();
  clearFriendSearch();
  const back = ui.stack.pop();
  leaveChat();
  stashChatDraft();
  ui.replyTo = null;
  if (back) Object.assign(ui, back);
  else Object.assign(ui, { view: 'messages', tab: 'messages' } satisfies Partial<NavEntry>);
  G.syncActiveChat?.();
  render();
}

/** Opens the root view of a tab and forgets the way that led here. */
export function switchTab(tab: Tab): void {
  clearFriendSearch();
  if (ui.tab === tab && ui.view === tab) return;
  leaveChat();
  ui.stack = [];
  stashChatDraft();
  ui.replyTo = null;
  ui.tab = tab;
  if (tab === 'compose' && ui.view !== 'compose') attempt(() => G.restoreComposeDraft?.());
  ui.view = tab;
  G.syncActiveChat?.();
  render();
}

/**
 * Repeated taps on one entry neither stack the view again nor make it flash. A page that failed to be
 * painted can still be entered.
 */
function isShown(view: View, { chatId, postId, profileUid }: NavParams): boolean {
  return (
    view === ui.view &&
    (chatId === undefined || chatId === ui.chatId) &&
    (postId === undefined || postId === ui.postId) &&
    (profileUid === undefined || profileUid === ui.profileUid) &&
    document.querySelector('.page') !== null &&
    (view !== 'security' || document.querySelector('.security-page') !== null)
  );
}

/** Entered from elsewhere these begin at their top; `goBack` alone returns to a place in them. */
const OPENS_AT_TOP: ReadonlySet<View> = new Set([
  'birthdayZone',
  'postDetail',
  'userProfile',
  'myPosts',
  'mailDetail',
]);

function hereNow(): NavEntry {
  const { view, tab, chatId, postId, profileUid, postsUid } = ui;
  return { view, tab, chatId, postId, profileUid, postsUid };
}

function leaveChat(): void {
  if (ui.view === 'chat' && ui.chatId) G.markChatReadNow?.(ui.chatId);
}

function clearFriendSearch(): void {
  if (ui.view !== 'addFriend') return;
  Object.assign(ui, { friendQuery: '', searchResult: null, searched: false });
}

/**
 * The hut takes one entry of the page's history, so that a back swipe lands on its own question
 * before anything is left.
 */
let hutHistoryArmed = false;

export function armHutHistory(): void {
  attempt(() => {
    history.pushState({ qnlZhiri: 1 }, '');
    hutHistoryArmed = true;
  });
}

export function forgetHutHistory(): void {
  hutHistoryArmed = false;
}

/** Called by the hut right before it is left for good. */
export function leaveZhiriHistory(): void {
  if (!hutHistoryArmed) return;
  hutHistoryArmed = false;
  attempt(() => history.back());
}
