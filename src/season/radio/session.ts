import { API } from '../../core/api';
import { G } from '../../core/app';
import { every } from '../../core/every';
import { tell } from '../../core/native';
import { flag, isRecord, number, record } from '../../core/read';
import { belongings } from '../../shell/leave-account';
import { toast } from '../../shell/toast';
import { ui } from '../../shell/ui';
import { apiGet } from '../server';
import { pullChat } from './chat';
import { noticeSleep, steadyNow } from './clock';
import { audio, emptyPlayers, isPlaying, seekToState, show, tryPlay } from './deck';
import { countSecond, forgetSeconds } from './listening-time';
import { keepPace, schedulePrebuffer } from './next-song';
import { loadTrack, syncAudio } from './player';
import { sendKeptReports } from './reports';
import {
  announce,
  changed,
  current,
  type Listening,
  listenPlaying,
  placedBy,
  readLocal,
  serverNowPos,
  session,
  setState,
  takeShared,
} from './state';
import { inOwnSong, narrowed, normalizeServerPos } from './timeline';
import { readQueue } from './track';

const STATE = '/api/listen/state';
const PATIENCE = 4200;
const TICK = 1000;
const POLL_EVERY = 3000;
const PULL_EVERY = 1200;

/**
 * What the server said last, as long as the page lives. It repeats nothing to a phone that knows it, so a
 * member who comes back soon finds the radio where it is.
 */
let heard: { token: string; state: Listening } | null = null;

/** On most lines (ms) the server answers before, and no other song is heard for a moment. */
const GRACE = 350;

/** The member has opened the radio. What played on in the small player is not interrupted. */
export async function join(): Promise<void> {
  const isSure = begin();
  const { signal: left } = session.life;
  if (!session.remote) show('localPreview');
  loadTrack(isSure);
  if (!session.remote) {
    startLocalSync(left);
    return;
  }
  announce(listenPlaying());
  // Nobody waits for a slow server in silence.
  const meanwhile = setTimeout(() => left.aborted || loadTrack(true), GRACE);
  const isKnown = await askState(PATIENCE);
  clearTimeout(meanwhile);
  // The member has gone, or come anew.
  if (left.aborted) return;
  if (isKnown || heard) {
    if (isVague(session.state)) void poll();
    every(POLL_EVERY, poll, left);
    every(PULL_EVERY, () => document.hidden || pullChat(), left);
    void sendKeptReports();
    return;
  }
  session.remote = false;
  loadTrack(true);
  show('serverUnavailable');
  toast('全服曲库暂不可用，先听本机预览');
  startLocalSync(left);
}

/** Whether it is known what everybody hears. */
function begin(): boolean {
  session.life.abort();
  session.life = new AbortController();
  const { signal: left } = session.life;
  if (heard?.token !== API.token) heard = null;
  const isNew = !session.state;
  session.remote = API.isRemote();
  session.mini = false;
  session.state ??= session.remote && heard ? rolledOn(heard.state) : readLocal();
  every(TICK, tick, left);
  noticeSleep(left);
  document.addEventListener('visibilitychange', comeBack, { signal: left });
  return !isNew || !session.remote || heard !== null;
}

function tick(): void {
  countSecond();
  keepPace();
  changed();
}

/** Nobody has listened for a while, and the radio has gone on. */
function rolledOn(state: Listening): Listening {
  const receivedAt = steadyNow();
  const since = state.playing ? (receivedAt - state.receivedAt) / 1000 : 0;
  const place = normalizeServerPos(state.queue, state.index, state.position + since);
  const began = place.index === state.index ? state.began : null;
  return { ...state, ...place, receivedAt, began };
}

function comeBack(): void {
  if (document.hidden) return;
  resume();
  if (session.remote) void poll();
}

let isAsking = false;

async function poll(): Promise<void> {
  // Nobody looks, nobody listens.
  if (isAsking || (document.hidden && !isPlaying())) return;
  isAsking = true;
  await askState();
  isAsking = false;
}

/** Asks the server where the radio is, and follows. False when it did not say. */
export async function askState(timeout?: number): Promise<boolean> {
  const { signal: left } = session.life;
  const sent = steadyNow();
  const reply = await apiGet(STATE, timeout).catch(() => null);
  if (left.aborted || !session.state || !isRecord(reply)) return false;
  const queue = readQueue(reply.queue);
  if (queue.length) {
    follow({ ...reply, queue }, { sent, came: steadyNow() });
    return true;
  }
  if (reply.listeners !== undefined) {
    session.state.listeners = number(reply.listeners);
    changed();
  }
  return false;
}

interface Reply {
  readonly [field: string]: unknown;
  queue: Listening['queue'];
}

function follow(reply: Reply, { sent, came }: { sent: number; came: number }): void {
  const before = session.state;
  if (!before) return;
  const { queue } = reply;
  const playing = flag(reply.playing);
  const place = normalizeServerPos(queue, reply.index, reply.position);
  const index = ownIndex(queue, place.index);
  const own = { index, position: serverNowPos(before) };
  /** Null: everybody hears another song than this phone. */
  const position = index < 0 ? null : inOwnSong(queue, own, place);
  const state: Listening = {
    queue,
    ...(position === null ? place : { index, position }),
    playing,
    updatedAt: number(reply.updatedAt, Date.now()),
    receivedAt: came,
    listeners: number(reply.listeners) || null,
    began: null,
  };
  if (playing) {
    const at = state.position * 1000;
    const known = position === null ? null : before.began;
    Object.assign(state, placedBy(narrowed(known, { from: sent - at, to: came - at })));
  }
  session.state = state;
  heard = { token: API.token, state };
  if (position === null) {
    audio()?.pause();
    loadTrack(true);
  } else {
    syncAudio(isVague(before) || before.playing !== playing);
    schedulePrebuffer();
  }
  changed();
}

const VAGUE = 600;

/** The server has not said yet, or so slowly that the song may be elsewhere by more than members bear. */
function isVague(state: Listening | null): boolean {
  const began = state?.began;
  return !began || began.to - began.from > VAGUE;
}

/** Where the song of this phone stands in the queue now; -1 when it is no longer there. */
function ownIndex(queue: Listening['queue'], likelyIndex: number): number {
  const id = current()?.id;
  return queue[likelyIndex]?.id === id ? likelyIndex : queue.findIndex((one) => one.id === id);
}

/** Documents of the same app play the same preview. */
function startLocalSync(left: AbortSignal): void {
  if (!('BroadcastChannel' in globalThis)) return;
  const channel = new BroadcastChannel('qnl-sv-listen');
  session.channel = channel;
  left.addEventListener('abort', () => {
    channel.close();
    session.channel = null;
  });
  channel.addEventListener('message', ({ data }) => {
    const { t, s } = record(data);
    if (t === 'state') {
      takeShared(s);
      loadTrack(false);
      syncAudio(true);
    }
    changed();
  });
}

/** The button of the bar. The server hears nothing of it. */
export async function joinListen(): Promise<void> {
  if (session.joining || !session.state) return;
  if (ui.guest) {
    toast('登录后才能加入全服一起听');
    return;
  }
  if (session.remote && !session.state.playing) {
    show('startRefused');
    toast('全服一起听当前已暂停，等管理员开播');
    return;
  }
  session.joining = true;
  show('starting');
  setState({ playing: true });
  seekToState();
  const isStarted = await tryPlay();
  session.joining = false;
  if (session.state) show(isStarted ? 'playing' : 'gestureNeeded');
}

/** The app is in front again: what the phone has halted plays on. */
export function resume(): void {
  const player = audio();
  if (listenPlaying() && player?.paused && !player.ended) player.play().catch(() => {});
}

/** The phone's own player has played on meanwhile. */
export function keepAlive(): boolean {
  if (!listenPlaying()) return false;
  resume();
  tell('setBackgroundPlay', true);
  tell('audioNotify', `一起听 · ${current()?.title || '全服音频'}`);
  return isPlaying();
}

export function stop(): void {
  if (!session.state) return;
  session.life.abort();
  forgetSeconds();
  Object.assign(session, { state: null, mini: false, joining: false, situation: 'joining' });
  emptyPlayers();
  if (!G.anyMediaPlaying?.()) tell('setBackgroundPlay', false);
  announce(false);
  changed();
}
belongings.push(stop);
