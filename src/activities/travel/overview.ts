import { API } from '../../core/api';
import { attempt } from '../../core/base/attempt';
import type { Fields } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { sameAccount } from '../../core/server/connection';
import { farewells } from '../../shell/state/belongings';
import { isGuest } from '../../shell/state/guest';
import { isAuthError, isMissing } from './failures';
import { isOpen, renderPage, renderPart } from './layer';
import { readCache, writeCache } from './overview-cache';
import { readOverview, readPostcards } from './read-travel';
import { postcardItems } from './sections/postcards';
import { apiGet } from './server';
import { state } from './state';

const MAX_RETRY = 1;
const BACKOFF = 1600;

/** What is done whenever the page shows how the member stands now. */
export const newsReaders: (() => void)[] = [];

/** The newest load. What belongs to an earlier one comes too late. */
let newest = 0;
let retryTimer = 0;

/** The page of the last hours when there is one, and behind it the new one. */
export function loadFirst(): void {
  const cached = isGuest() ? null : readCache();
  if (cached) show(cached);
  loadOverview(cached !== null);
}

export function loadOverview(hasPage = false): void {
  state.retryAttempt = 0;
  if (isGuest()) setScreen('guest');
  else void request(hasPage);
}

/** What the member has done changes more than its answer tells. */
export function refresh(): void {
  if (isOpen() && state.data) void request(true);
}

export function cancelRetry(): void {
  clearTimeout(retryTimer);
}

async function request(silent: boolean): Promise<void> {
  cancelRetry();
  newest++;
  const isWanted = wantedAs(newest);
  if (!silent) setScreen(state.retryAttempt ? 'retrying' : 'loading');
  const { answered } = state;
  try {
    const reply = await apiGet('/api/travel/overview', '活动数据加载失败');
    if (!isWanted()) return;
    // A vote was answered meanwhile: this would take it back on the screen.
    if (answered !== state.answered) return request(silent);
    writeCache(reply);
    show(reply);
    for (const read of newsReaders) read();
    await refreshMessages(isWanted);
  } catch (error) {
    if (isWanted()) fail(error, silent);
  }
}

function wantedAs(load: number): () => boolean {
  const isMine = sameAccount();
  return () => load === newest && isMine();
}

function show(reply: Fields): void {
  const data = readOverview(reply);
  state.data = data;
  if (data.messages.length) state.messages = data.messages;
  state.myCode ||= data.me?.code ?? '';
  setScreen('page');
}

function setScreen(screen: typeof state.screen): void {
  state.screen = screen;
  renderPage();
}

function fail(error: unknown, silent: boolean): void {
  if (isAuthError(error)) {
    clearInvalidSession();
    setScreen('expired');
    return;
  }
  if ((silent && state.data) || !isOpen()) return;
  state.isMissing = isMissing(error);
  if (state.retryAttempt < MAX_RETRY) {
    state.retryAttempt++;
    retryTimer = window.setTimeout(() => void request(false), BACKOFF);
  } else {
    setScreen('failed');
  }
}

/** The screens beneath stay as they are; the way on is the card's button. */
function clearInvalidSession(): void {
  // Half-written words wait for the same member, and are put away under a name that goes now.
  for (const putAway of farewells) attempt(putAway);
  attempt(API.stop);
  attempt(API.logout);
  attempt(Store.resetAccount);
}

/** The newest postcards. Nobody waits for them, so a failure says nothing. */
async function refreshMessages(isWanted: () => boolean): Promise<void> {
  const { answered } = state;
  const reply = await apiGet('/api/travel/messages?limit=30', '').catch(() => null);
  if (!reply?.list || !isWanted() || answered !== state.answered) return;
  state.messages = readPostcards(reply.list);
  if (state.data) renderPart(postcardItems(state.data));
}
