import { number } from '../../core/base/read';
import type { Track } from './track';

/** A song of the queue and how far it is, in seconds. */
export interface Place {
  index: number;
  position: number;
}

/** More songs than anybody misses between two looks. */
const MOST_STEPS = 500;

/** The server may count on past the end of a song: rolls the place forward to the one that plays. */
export function normalizeServerPos(
  queue: readonly Track[],
  sentIndex: unknown,
  sentPosition: unknown,
): Place {
  const length = queue.length;
  let index = length ? wrapped(number(sentIndex), length) : 0;
  let position = Math.max(0, number(sentPosition));
  for (let step = 0; step < MOST_STEPS; step++) {
    const duration = queue[index]?.duration ?? 0;
    if (duration <= 0 || position < duration) break;
    position -= duration;
    index = wrapped(index + 1, length);
  }
  return { index, position };
}

export function wrapped(index: number, length: number): number {
  return ((Math.trunc(index) % length) + length) % length;
}

/**
 * When a song was at its very beginning, as far as anybody can tell. A reply says how far it was at some
 * moment between question and answer, so the slower the line, the wider the span.
 */
export interface Span {
  from: number;
  to: number;
}

/** Each reply makes the span narrower. One that contradicts it tells of a change, and counts alone. */
export function narrowed(known: Span | null, heard: Span): Span {
  if (!known) return heard;
  const from = Math.max(known.from, heard.from);
  const to = Math.min(known.to, heard.to);
  return from <= to ? { from, to } : heard;
}

/** No line takes longer one way (ms). What does was waiting before the server looked at its clock. */
const ONE_WAY = 100;

export function likely({ from, to }: Span): number {
  return to - Math.min((to - from) / 2, ONE_WAY);
}

/** Around a change of songs, phone and server may be one song apart for so long (s). */
export const CHANGING = 1.5;

/**
 * How far the song of this phone is when the server speaks of the next or the last one: a little past its
 * end, or a little before its beginning. Null when the two are really apart.
 */
export function inOwnSong(queue: readonly Track[], own: Place, server: Place): number | null {
  const length = queue.length;
  const ownEnd = queue[own.index]?.duration ?? 0;
  const serverEnd = queue[server.index]?.duration ?? 0;
  const isNext = server.index === wrapped(own.index + 1, length);
  const isLast = server.index === wrapped(own.index - 1, length);
  if (isNext && ownEnd - own.position < CHANGING && server.position < CHANGING) {
    return ownEnd + server.position;
  }
  if (isLast && own.position < CHANGING && serverEnd - server.position < CHANGING) {
    return server.position - serverEnd;
  }
  return server.index === own.index ? server.position : null;
}
