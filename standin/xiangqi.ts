/**
 * A modest player of Chinese chess: it weighs its own move against the best capture that answers it. Squares are
 * named as engines do, a0 to i9 with red at rank 0; the board is a string of ninety signs, rank 9
 * first, red in capitals.
 */
const START =
  'rnbakabnr.........' +
  '.c.....c.p.p.p.p.p' +
  '..................' +
  'P.P.P.P.P.C.....C.' +
  '.........RNBAKABNR';

const WORTH: Readonly<Record<string, number>> = {
  k: 10_000,
  r: 90,
  c: 45,
  n: 40,
  b: 20,
  a: 20,
  p: 10,
};

interface Move {
  from: number;
  to: number;
}

const isRed = (sign: string) => sign >= 'A' && sign <= 'Z';
const square = (name: string) => (9 - Number(name[1])) * 9 + name.charCodeAt(0) - 97;
const nameOf = (at: number) => String.fromCharCode(97 + (at % 9)) + String(9 - Math.floor(at / 9));

function play(board: string, { from, to }: Move): string {
  const signs = [...board];
  signs[to] = signs[from] ?? '.';
  signs[from] = '.';
  return signs.join('');
}

const STRAIGHT = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
] as const;
const DIAGONAL = [
  [1, 1],
  [1, -1],
  [-1, 1],
  [-1, -1],
] as const;

/** Every move of one side, before asking whether it leaves its general in danger. */
function movesOf(board: string, red: boolean): Move[] {
  const moves: Move[] = [];
  const at = (x: number, y: number) => (x < 0 || x > 8 || y < 0 || y > 9 ? '' : board[y * 9 + x]);
  for (let from = 0; from < 90; from++) {
    const piece = board[from] ?? '.';
    if (piece === '.' || isRed(piece) !== red) continue;
    const [x, y] = [from % 9, Math.floor(from / 9)];
    const home = (row: number) => (red ? row >= 5 : row <= 4);
    const inPalace = (col: number, row: number) =>
      col >= 3 && col <= 5 && (red ? row >= 7 : row <= 2);
    const add = (col: number, row: number) => {
      const target = at(col, row);
      if (target && (target === '.' || isRed(target) !== red)) {
        moves.push({ from, to: row * 9 + col });
      }
    };
    const kind = piece.toLowerCase();
    if (kind === 'k') {
      for (const [dx, dy] of STRAIGHT) if (inPalace(x + dx, y + dy)) add(x + dx, y + dy);
      // Two generals must not see each other: the one to move could take the other.
      const step = red ? -1 : 1;
      let row = y + step;
      while (at(x, row) === '.') row += step;
      if (at(x, row)?.toLowerCase() === 'k') add(x, row);
    }
    if (kind === 'a') {
      for (const [dx, dy] of DIAGONAL) if (inPalace(x + dx, y + dy)) add(x + dx, y + dy);
    }
    if (kind === 'b') {
      for (const [dx, dy] of DIAGONAL) {
        if (home(y + 2 * dy) && at(x + dx, y + dy) === '.') add(x + 2 * dx, y + 2 * dy);
      }
    }
    if (kind === 'n') {
      for (const [dx, dy] of STRAIGHT) {
        if (at(x + dx, y + dy) !== '.') continue;
        for (const side of [1, -1]) add(x + 2 * dx + side * dy, y + 2 * dy + side * dx);
      }
    }
    if (kind === 'p') {
      add(x, y + (red ? -1 : 1));
      if (!home(y)) for (const dx of [1, -1]) add(x + dx, y);
    }
    if (kind === 'r' || kind === 'c') {
      for (const [dx, dy] of STRAIGHT) {
        let [col, row] = [x + dx, y + dy];
        while (at(col, row) === '.') {
          add(col, row);
          [col, row] = [col + dx, row + dy];
        }
        if (kind === 'c') {
          do [col, row] = [col + dx, row + dy];
          while (at(col, row) === '.');
        }
        add(col, row);
      }
    }
  }
  return moves;
}

const taken = (board: string, move: Move) => WORTH[board[move.to]?.toLowerCase() ?? ''] ?? 0;

/** What red wins with its best capture, less what black gets back on the same square. */
function threat(board: string): number {
  const captures = movesOf(board, true).filter((move) => taken(board, move) > 0);
  const gains = captures.map((move) => {
    const after = play(board, move);
    const guarded = movesOf(after, false).some((answer) => answer.to === move.to);
    return taken(board, move) - (guarded ? taken(after, { from: 0, to: move.to }) : 0);
  });
  return Math.max(0, ...gains);
}

/** Black's move in the game that went this way; nothing when black has none. */
export function blackMove(history: readonly string[]): string | null {
  let board = START;
  for (const name of history) {
    if (!/^[a-i]\d[a-i]\d$/.test(name)) return null;
    board = play(board, { from: square(name.slice(0, 2)), to: square(name.slice(2)) });
  }
  let best: Move | undefined;
  let most = -5000;
  for (const move of movesOf(board, false)) {
    // Towards the middle, when nothing else decides.
    const place = (4 - Math.abs((move.to % 9) - 4)) / 10;
    const gain = taken(board, move) - threat(play(board, move)) + place;
    if (gain > most) [best, most] = [move, gain];
  }
  return best ? nameOf(best.from) + nameOf(best.to) : null;
}
