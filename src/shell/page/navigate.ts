import { G } from '../../core/base/app';
import { clearWay } from '../frame/clear-way';
import { pageOf } from '../state/pages';
import { change, type NavEntry, ui } from '../state/ui';
import type { Tab, View } from '../state/views';
import { home } from '../state/where';
import { forgetPlace, isPainted, render } from './render';
import { guardHistory } from './way-back';

/** A parameter that is given is written, also as null; one that is not given stays as it is. */
export interface NavParams {
  chatId?: string | null;
  postId?: string | null;
  profileUid?: string | null;
  tab?: Tab;
}

/**
 * Opens a view; `goBack` returns to the one being left. Screens that lie over the pages give way; where the
 * member would lose something there, they are asked first.
 */
export function go(view: View, params: NavParams = {}): void {
  clearWay(() => goBeneath(view, params));
}

/** The same beneath a screen that stays for now. */
export function goBeneath(view: View, params: NavParams = {}): void {
  if (isOpen(view, params)) {
    // It may have failed to come up, or shows another text now.
    if (!isPainted()) render();
    return;
  }
  if (pageOf(view).ownsWayBack && view !== ui.view) guardHistory();
  ui.stack.push(hereNow());
  applyView(view, params);
}

/** Switches to a view without remembering the one being left. */
export function applyView(view: View, params: NavParams = {}): void {
  ui.view = view;
  if (params.chatId !== undefined) ui.chatId = params.chatId;
  if (params.postId !== undefined) ui.postId = params.postId;
  if (params.profileUid !== undefined) ui.profileUid = params.profileUid;
  if (params.tab !== undefined) ui.tab = params.tab;
  G.stopAudioBus?.();
  if (pageOf(view).opensAtTop === 'entered') forgetPlace();
  render();
}

export function goBack(): void {
  change(ui.stack.pop() ?? { view: home(), tab: home() });
  // A swipe on the page that is being left may have used the entry up.
  if (pageOf(ui.view).ownsWayBack) guardHistory();
  render();
}

/** Opens the root view of a tab and forgets the way that led here. */
export function switchTab(tab: Tab): void {
  if (ui.tab === tab && ui.view === tab) return;
  change({ stack: [], tab, view: tab });
  render();
}

/** Repeated taps on one entry neither stack the view again nor make it flash. */
function isOpen(view: View, { chatId, postId, profileUid }: NavParams): boolean {
  return (
    view === ui.view &&
    (chatId === undefined || chatId === ui.chatId) &&
    (postId === undefined || postId === ui.postId) &&
    (profileUid === undefined || profileUid === ui.profileUid)
  );
}

function hereNow(): NavEntry {
  const { view, tab, chatId, postId, profileUid, postsUid } = ui;
  return { view, tab, chatId, postId, profileUid, postsUid };
}
