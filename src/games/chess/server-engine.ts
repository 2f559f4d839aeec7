import { API } from '../../core/api';
import { record, text } from '../../core/base/read';
import { evaluate, material } from './engine/evaluate';
import { BLACK } from './engine/pieces';
import type { Move } from './engine/squares';
import { moveToUci } from './engine/uci';
import { game } from './game';
import { aiLevel, chosen, serverLevel } from './levels';
import { allLegal, applyRaw, inCheck, position, undoRaw } from './rules';
import { searchBeside, searchSerial } from './thinking';
import { checkLoopRounds } from './verdicts';

const WAIT = { hard: 12_000, nightmare: 24_000 };
/** How long she may search herself, by the level that was chosen. */
const OWN_SEARCH = { easy: 2_200, medium: 3_800, hard: 6_500, nightmare: 12_000, random: 12_000 };
/** The server may think long a few times a game. Whatever took less does not count. */
const LONG_THINKS = 3;
const LONG_FROM = 12_000;

/** A move of her own takes so long at most to come back and be played. */
const LAST_MOMENT = 1_000;

/**
 * Her move for the turn that has begun: from the server's engine at the strong levels, else and when the
 * server is silent from her own search, in what is left of her `patience` (ms). Null when the game
 * changed meanwhile, or when she has no move.
 */
export async function chooseAiMoveAsync(patience = Number.POSITIVE_INFINITY): Promise<Move | null> {
  const serial = searchSerial;
  const latest = Date.now() + patience - LAST_MOMENT;
  const level = serverLevel();
  if (level) {
    const move = await Promise.race([chooseServerMoveAsync(), nothingAfter(WAIT[level])]);
    if (serial !== searchSerial) return null;
    if (move) return move;
  }
  return searchBeside(OWN_SEARCH[chosen.difficulty], latest - Date.now());
}

/** Never fails: no answer, a late one or an impossible move is null. */
async function chooseServerMoveAsync(): Promise<Move | null> {
  const level = serverLevel();
  if (!level || !API.isRemote() || game.over || game.turn !== 'b') return null;
  const { moves } = game;
  const long = aiLevel() === 3 && game.longThinkUsed < LONG_THINKS && isKeyPosition();
  const asked = Date.now();
  try {
    const answer = record(await API.chessAi(moves.map(moveToUci), level, long));
    if (long && game.moves === moves && Date.now() - asked >= LONG_FROM) game.longThinkUsed += 1;
    const move = uciToLegal(text(answer.move));
    return move && checkLoopRounds('b') >= 2 && givesCheck(move) ? null : move;
  } catch {
    return null;
  }
}

const nothingAfter = (ms: number) =>
  new Promise<null>((resolve) => setTimeout(() => resolve(null), ms));

/** Positions that decide games. */
function isKeyPosition(): boolean {
  if (inCheck('b')) return true;
  if (game.moves.length < 12) return false;
  const board = position('b');
  return Math.abs(material(board)) <= 240 || Math.abs(evaluate(board, BLACK)) <= 90;
}

function givesCheck(move: Move): boolean {
  const taken = applyRaw(move);
  const check = inCheck('r');
  undoRaw(move, taken);
  return check;
}

/** Her legal move by the name that engines give it, if there is one. */
export const uciToLegal = (uci: string): Move | null =>
  allLegal('b').find((move) => moveToUci(move) === uci) ?? null;
