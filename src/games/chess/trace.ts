import { API } from '../../core/api';
import { removeKey, writeStored } from '../../core/base/storage';
import { game, type MoveRecord } from './game';
import { actualInventory } from './integrity';
import { boardKey } from './rules';

/** The course of the game for those who look after it: it shows why a member saw what they saw. */
const TRACE_KEY = 'qnl_chess_trace_v1';
const KEPT = 120;
const STORED = 60;
const SENT = 80;

let ring: object[] = [];
let storing = 0;

export function clearTrace(): void {
  ring = [];
  removeKey(TRACE_KEY);
}

export function chessTrace(ev: string, d: object = {}): void {
  ring = [...ring, { t: Date.now(), ev, d, s: traceSnap() }].slice(-KEPT);
  // The move is seen first.
  if (!storing) storing = window.setTimeout(store);
}

function store(): void {
  storing = 0;
  writeStored(TRACE_KEY, ring.slice(-STORED));
}

/** Sends the latest records. Nobody waits for it, and what fails goes along the next time. */
function flushTrace(tag: string): void {
  if (!ring.length || !API.token) return;
  API.chessTrace(tag, ring.slice(-SENT)).catch(() => {});
}

/** An event that is worth sending at once. */
export function reportTrace(ev: string, d?: object): void {
  chessTrace(ev, d);
  flushTrace(ev);
}

export function chessMoveBrief(ply: MoveRecord | undefined) {
  if (!ply) return null;
  const { from, to } = ply;
  return { p: ply.p, c: ply.c, f: [from.x, from.y], t: [to.x, to.y], chk: ply.chk };
}

/** The board as the events of a take-back tell it. */
export const boardTrace = () => ({
  n: game.moves.length,
  board: boardKey(),
  inv: actualInventory(),
});

const traceSnap = () => ({
  ...boardTrace(),
  turn: game.turn,
  over: game.over,
  last: game.moves.slice(-6).map(chessMoveBrief),
  undoLeftA: game.undoLeftA,
  undoLeftP: game.undoLeftP,
  pendingUndo: game.pendingUndo,
});
