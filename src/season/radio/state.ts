import { flag, number, record } from '../../core/base/read';
import { steadyNow } from '../../core/base/steady-clock';
import { readStored, writeStored } from '../../core/base/storage';
import type { Situation } from './situations';
import { CHANGING, likely, normalizeServerPos, type Span, wrapped } from './timeline';
import { DEFAULT_QUEUE, readQueue, type Track, withoutRetired } from './track';

/** What everybody hears. */
export interface Listening {
  queue: readonly Track[];
  index: number;
  playing: boolean;
  /** Seconds into the song at `receivedAt`. */
  position: number;
  /** When the queue or the song was last changed. */
  updatedAt: number;
  /** By `steadyNow`. */
  receivedAt: number;
  /** Null while nobody has counted. */
  listeners: number | null;
  /** When the song began by the server's word. Null for what this phone decides itself. */
  began: Span | null;
}

/** One visit to the radio, from joining it to its end. */
export const session = {
  /** Null while there is no visit. */
  state: null as Listening | null,
  /** Whether the server says what is heard, or this phone plays by itself. */
  remote: false,
  /** It plays on in the small player while the member looks at something else. */
  mini: false,
  /** The start control is busy. */
  joining: false,
  situation: 'joining' as Situation,
  /** Ends with the visit, or when it is joined anew. */
  life: new AbortController(),
  /** For other documents of the app that play the same preview. */
  channel: null as BroadcastChannel | null,
};

export function current(): Track | null {
  const { state } = session;
  return state ? (state.queue[state.index] ?? state.queue[0] ?? null) : null;
}

export function replaceCurrent(track: Track): void {
  const { state } = session;
  if (state) state.queue = state.queue.map((one, i) => (i === state.index ? track : one));
}

/** The member wants it to play, whatever the player does. */
export function listenPlaying(): boolean {
  return session.state?.playing ?? false;
}

/** How far the song is now, in seconds. */
export function serverNowPos(state: Listening | null = session.state): number {
  if (!state) return 0;
  const since = state.playing ? (steadyNow() - state.receivedAt) / 1000 : 0;
  const position = Math.max(0, state.position + since);
  const duration = (state.queue[state.index] ?? state.queue[0])?.duration ?? 0;
  if (duration <= 0 || position <= duration) return position;
  // The player is about to reach the end by itself.
  return position - duration < CHANGING ? duration : position % duration;
}

/** The song began in this span, and is so far now. */
export function placedBy(began: Span): Pick<Listening, 'began' | 'position' | 'receivedAt'> {
  const receivedAt = steadyNow();
  return { began, position: (receivedAt - likely(began)) / 1000, receivedAt };
}

const KEY = 'qnl.sv.listen';

/** What this phone played last; what comes with the app when it has played nothing. */
export function readLocal(): Listening {
  const stored = record(readStored(KEY));
  const queue = withoutRetired(readQueue(stored.queue));
  const now = { receivedAt: steadyNow(), listeners: null, began: null };
  if (!queue.length) {
    const fresh = { index: 0, playing: true, position: 0, updatedAt: Date.now() };
    return { queue: DEFAULT_QUEUE, ...fresh, ...now };
  }
  return {
    queue,
    index: wrapped(number(stored.index), queue.length),
    playing: flag(stored.playing),
    position: Math.max(0, number(stored.position)),
    updatedAt: number(stored.updatedAt),
    ...now,
  };
}

/** For what this phone changes itself: its other documents and players hear of it. */
export function setState(patch: Partial<Listening>): void {
  const { state, channel } = session;
  if (!state) return;
  // Counted from now on, the song is as far as it was.
  const now = { position: serverNowPos(state), receivedAt: steadyNow(), updatedAt: Date.now() };
  Object.assign(state, now, patch);
  const { queue, index, playing, updatedAt } = state;
  const kept = { queue, index, playing, position: serverNowPos(state), updatedAt };
  writeStored(KEY, kept);
  channel?.postMessage({ t: 'state', s: { ...kept, receivedAt: Date.now() } });
  announce(playing);
}

/** Another document of the app has changed the preview. */
export function takeShared(shared: unknown): void {
  const { state } = session;
  if (!state) return;
  const sent = record(shared);
  const queue = readQueue(sent.queue);
  Object.assign(state, {
    queue: queue.length ? queue : state.queue,
    ...normalizeServerPos(queue.length ? queue : state.queue, sent.index, sent.position),
    playing: flag(sent.playing),
    updatedAt: number(sent.updatedAt, Date.now()),
    receivedAt: steadyNow(),
    began: null,
  } satisfies Partial<Listening>);
}

/** Films are silent beside the radio. */
export function announce(playing: boolean): void {
  document.dispatchEvent(new CustomEvent('qnl:listen-state', { detail: { playing } }));
}

const painters: (() => void)[] = [];

/** Brings a part of the screen in line whenever the radio changes. */
export function onRadioChange(paint: () => void): void {
  painters.push(paint);
}

export function changed(): void {
  for (const paint of painters) paint();
}
