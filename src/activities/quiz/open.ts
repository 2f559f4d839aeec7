import { record } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { onNewDay } from '../../shell/sync/new-day';
import { bindReturn } from './countdown';
import { acceptByHand, maybeAutoAccept, takeChances } from './invite/accept';
import { copyInvite, createInvite, shareInvite } from './invite/create';
import { closeInviteCard } from './invite/over';
import { clearStaleInvite, takeInvite } from './invite/token';
import { arrive, close, layer } from './layer';
import { loadDetail, loadFirst, loadResult, loadState } from './load';
import { answer, confirmExit, startQuiz } from './play';
import { startPolls } from './polls';
import type { BoardTab } from './records';
import { apiGet } from './server';
import { closePicture, savePicture, shareResult } from './share/share';
import { goLogin } from './sign-in';
import { beginAnew, isEngaged, state, thisStep } from './state';

/** With an invitation when one is given; an open quiz takes it in hand. */
export function open(invitation = ''): void {
  const token = invitation.trim();
  if (layer.isOpen()) {
    if (token) takeInvite(token);
    // It may lie beneath another screen.
    layer.open();
    if (token) maybeAutoAccept();
    return;
  }
  beginAnew();
  clearStaleInvite();
  takeInvite(token || (Store.get().quizInvite ?? ''));
  layer.open();
  const { left } = layer;
  bindReturn(left);
  startPolls(left);
  onNewDay(beginDay, left);
  loadFirst();
}

/** Yesterday's last word was that there are no more chances. Whoever reads how it went reads on. */
async function beginDay(): Promise<void> {
  if (isEngaged()) return;
  if (state.view === 'intro') {
    await loadState();
    return;
  }
  const isWanted = thisStep();
  const reply = record(await apiGet('/api/quiz/state').catch(() => null));
  if (!isWanted() || !reply.today) return;
  takeChances(reply);
  layer.paint();
}

export const taps = layer.addTaps({
  'data-qz': {
    close,
    login: goLogin,
    reload: loadState,
    start: startQuiz,
    result: loadResult,
    detail: loadDetail,
    back: () => arrive('result'),
    stay() {
      state.asksExit = false;
      layer.paint();
    },
    exit: confirmExit,
    share: shareResult,
    'save-picture': savePicture,
    'close-picture': closePicture,
    'close-card': closeInviteCard,
  },
  'data-qz-choice': (place) => answer(Number(place)),
  'data-qz-board'(tab) {
    state.boardTab = tab as BoardTab;
    layer.paint();
  },
  'data-qz-create-invite': createInvite,
  'data-qz-accept-invite': acceptByHand,
  'data-qz-copy-invite': copyInvite,
  'data-qz-share-invite': shareInvite,
});
