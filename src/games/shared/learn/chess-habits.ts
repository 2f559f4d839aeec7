/*
 * Adds one finished chess game to the stored chess profile. The profile is loaded once, changed in
 * memory by the counting below and written back by the last line, so an error on the way leaves
 * the stored one as it was.
 */
import { briefOf, bump, countGame, countPairs, loadProfile, saveProfile } from './profile';

interface Cell {
  x: number;
  y: number;
}

/** A move as the chess records keep it: the member's pieces are upper case. */
interface ChessHistoryMove {
  f: Cell;
  t: Cell;
  p: string;
  c?: string;
}

export interface ChessHistory {
  r: string;
  t: number;
  n: number;
  mv?: readonly ChessHistoryMove[];
}

const cell = ({ x, y }: Cell): string => `${x},${y}`;
const step = (move: ChessHistoryMove): string => `${cell(move.f)},${cell(move.t)}`;
const isMembers = (move: ChessHistoryMove): boolean => move.p === move.p.toUpperCase();
/**
 * A capture is named by what was taken, whichever piece took it: taking a p gives cap_p. Otherwise
 * the moving piece gives the name, as in quiet_C.
 */
const habit = ({ p, c }: ChessHistoryMove): string => (c ? `cap_${c.toLowerCase()}` : `quiet_${p}`);

export function recordChess(game: ChessHistory): void {
  const all = (game.mv ?? []).filter((move) => move.f && move.t && move.p);
  if (!game.mv?.length) return;
  const profile = loadProfile('chess');
  countGame(profile, game.r);

  const mine = all.filter(isMembers);
  if (mine[0]) bump(profile.first, step(mine[0]));
  for (const move of mine) {
    bump(profile.targets, cell(move.t));
    bump(profile.pieces, move.p);
    if (move.c) bump(profile.captures, move.c);
    bump(profile.motifs, habit(move));
    // A P that goes from y 5 to y 4 counts here on top of its quiet or capture motif; from y 4 to
    // y 3 it adds nothing.
    if (move.p === 'P' && move.f.y >= 5 && move.t.y <= 4) bump(profile.motifs, 'pawn_cross');
  }
  const pairs = all.flatMap((move, i) => {
    const asked = all[i - 1];
    return asked && isMembers(asked) && !isMembers(move) ? [`${step(asked)}|${step(move)}`] : [];
  });
  countPairs(profile, pairs, game.r);

  if (game.r === 'win') {
    for (const move of mine.slice(-4)) {
      bump(profile.winTargets, cell(move.t));
      bump(profile.winPieces, move.p);
      bump(profile.winMotifs, habit(move));
    }
  }
  profile.lines.push(briefOf(game, mine.map(step)));
  saveProfile('chess', profile);
}
