import { every } from '../../core/base/every';
import { record } from '../../core/base/read';
import { isGuest } from '../../shell/state/guest';
import { takeChances, tellReward } from './invite/accept';
import { currentInvite } from './invite/create';
import { layer } from './layer';
import { readInvite, readRanks } from './read-quiz';
import { apiGet } from './server';
import { isEngaged, state } from './state';

const EVERY = 5000;

/** While others play, the boards move; and the member's own invitation may be accepted at any time. */
export function startPolls(left: AbortSignal): void {
  repeat(left, refreshRanks);
  repeat(left, watchInvite);
}

/** A slow answer is waited for: questions never pile up. Failures show nothing. */
function repeat(left: AbortSignal, ask: (left: AbortSignal) => Promise<void>): void {
  let isAsking = false;
  const look = async (): Promise<void> => {
    if (isAsking || document.hidden || !showsNews()) return;
    isAsking = true;
    await ask(left).catch(() => {});
    isAsking = false;
  };
  every(EVERY, look, left);
}

function showsNews(): boolean {
  const { view, waiting, error, data } = state;
  if (waiting || isGuest() || isEngaged()) return false;
  return view === 'result' || (view === 'intro' && !error && data?.open !== false);
}

async function refreshRanks(left: AbortSignal): Promise<void> {
  const ranks = readRanks(record(await apiGet('/api/quiz/state')).ranks);
  if (left.aborted || !ranks) return;
  if (state.data) state.data.ranks = ranks;
  if (state.result) state.result.ranks = ranks;
  layer.paint();
}

async function watchInvite(left: AbortSignal): Promise<void> {
  if (!isWaiting()) return;
  const reply = record(await apiGet('/api/quiz/invite'));
  const invite = readInvite(reply.invite);
  if (left.aborted || invite.status !== 'accepted' || !isWaiting()) return;
  takeChances(reply);
  tellReward(invite.message || undefined);
}

function isWaiting(): boolean {
  const { status, role } = currentInvite() ?? {};
  return status === 'pending' && role === 'inviter';
}
