import { attr, html, list, type Markup, trusted } from '../../core/markup/html';
import { ANIMAL, animalOf, NAME, type Piece, sideOf } from './animals';
import { type Board, DEN, H, isRiver, type Step, trapOwner, W, xyOf } from './board';
import { useWith } from './controls';
import type { Game } from './game';

/** The board of the running game. */
export function boardHTML(game: Game): Markup {
  const width = boardWidth(window.innerWidth);
  const size = `width:${width}px;--cell:${width / W}px`;
  return html`
    <div class="jg-board ${game.undoing && 'jg-undoing'}" id="jgBoard" data-in-play style="${size}">
      ${RIVERS}
      <div class="jg-grid" id="jgGrid" data-silent>${game.board.map((_, cell) => cellHTML(game, cell))}</div>
      <div class="jg-pieces" id="jgPieces" data-list="jgPieces">${livePieces(game)}</div>
      <div class="jg-fx" id="jgFx">${takenHTML(game)}</div>
      ${marksHTML('jgMoveLayer', lastMarks(game.lastMove, game.winner !== ''), guideMarks(game))}
    </div>`;
}

/** The small board of a finished game. */
export function stillBoardHTML(board: Board, last: Step | null): Markup {
  return html`
    <div class="jg-board jg-still">
      ${RIVERS}
      <div class="jg-grid">${board.map((_, cell) => html`<div class="jg-hcell ${ground(cell)}"></div>`)}</div>
      <div class="jg-pieces">${standing(board).map(([piece, cell]) => tokenHTML(piece, cell))}</div>
      ${marksHTML(null, lastMarks(last, true))}
    </div>`;
}

/** Never so wide that the tools leave a phone's window, never too small for a finger. */
const boardWidth = (windowWidth: number): number =>
  Math.min(392, Math.max(286, (windowWidth || 360) - 42));

const RIVERS = html`<span class="jg-river">河</span><span class="jg-river east">河</span>`;

function cellHTML({ board, selected, targets }: Game, cell: number): Markup {
  const target = targets.find(({ to }) => to === cell);
  const look = [
    ground(cell),
    cell === selected && 'selected',
    target && 'target',
    target?.cap && 'cap',
  ];
  const classes = ['jg-cell', ...look].filter(Boolean).join(' ');
  return html`<div class="${classes}" ${useWith('cell', 'i', cell)} role="button" tabindex="0" aria-label="${nameOf(board, cell)}">${tag(cell)}</div>`;
}

/** For those who have the board read out: 你的狮，芷歌的陷阱 (2,0) */
function nameOf(board: Board, cell: number): string {
  const piece = board[cell];
  const animal = piece && `${sideOf(piece) === 'r' ? '你' : '芷歌'}的${NAME[animalOf(piece)]}`;
  const names = [animal, GROUND_NAMES[ground(cell)]].filter(Boolean).join('，');
  return `${names} (${xyOf(cell).join()})`.trim();
}

const GROUND_NAMES: Readonly<Record<string, string>> = {
  river: '河',
  'trap-b': '芷歌的陷阱',
  'trap-r': '你的陷阱',
  'den-b': '芷歌的兽穴',
  'den-r': '你的兽穴',
};

function ground(cell: number): string {
  if (isRiver(cell)) return 'river';
  const owner = trapOwner(cell);
  if (owner) return `trap-${owner}`;
  if (cell === DEN.b) return 'den-b';
  return cell === DEN.r ? 'den-r' : '';
}

/** What is written on a trap or den: what it is, and whose. */
const TAGS: Readonly<Record<string, Markup>> = {
  'trap-b': html`<span><b>陷</b>青</span>`,
  'trap-r': html`<span><b>陷</b>赤</span>`,
  'den-b': html`<span><b>穴</b>芷歌</span>`,
  'den-r': html`<span><b>穴</b>你</span>`,
};
const tag = (cell: number) => TAGS[ground(cell)];

const standing = (board: Board): [Piece, number][] =>
  board.flatMap((piece, cell) => (piece ? [[piece, cell]] : []));

/** In an order of their own, so that a piece that moves stays the same element and slides. */
function livePieces({ board, returned }: Game): Markup {
  const pieces = standing(board).sort(([a], [b]) => (a < b ? -1 : 1));
  return list(
    'jgPieces',
    pieces,
    ([piece]) => piece,
    ([piece, cell]) => tokenHTML(piece, cell, returned.includes(piece) ? 'jg-undo-in' : ''),
  );
}

function tokenHTML(piece: Piece, cell: number, look = ''): Markup {
  const animal = animalOf(piece);
  return html`
    <span class="jg-token ${sideOf(piece)} ${look}" data-i="${cell}" data-p="${piece}" ${at(cell)}><span
      class="jg-face"><i>${ANIMAL[animal]}</i><b>${NAME[animal]}</b></span></span>`;
}

/** A piece is as large as a cell: its place is so many times its own size from the corner. */
function at(cell: number): Markup {
  const [x, y] = xyOf(cell);
  return attr('style', `transform:translate(${100 * x}%,${100 * y}%)`);
}

/** What the last move took, as it shrinks away. The key lets the next capture begin anew. */
function takenHTML({ taken, lastMove, moveCount }: Game): Markup | null {
  if (!taken || !lastMove) return null;
  return html`
    <div data-key="${moveCount}">
      <span class="jg-hit" ${at(lastMove.to)}></span>${tokenHTML(taken, lastMove.to)}
    </div>`;
}

/** Drawn on 100 units a cell. */
function marksHTML(id: string | null, ...marks: readonly string[]): Markup {
  const view = `0 0 ${100 * W} ${100 * H}`;
  return html`<svg class="jg-moves" ${attr('id', id)} viewBox="${view}" aria-hidden="true">${trusted(marks.join(''))}</svg>`;
}

const centre = (cell: number): [number, number] => {
  const [x, y] = xyOf(cell);
  return [100 * x + 50, 100 * y + 50];
};

/** A ring around the piece that moved, open where its name stands; at the end also its way. */
function lastMarks(move: Step | null, isOver: boolean): string {
  if (!move) return '';
  const [x, y] = centre(move.to);
  const ring = `<path class="jg-last" d="M${x + 26} ${y + 39}A47 47 0 1 0 ${x - 26} ${y + 39}" ${STROKE} stroke-width="5"/>`;
  if (!isOver) return ring;
  const [fromX, fromY] = centre(move.from);
  const start = `<circle cx="${fromX}" cy="${fromY}" r="9" fill="currentColor"/>`;
  return ring + start + arrow(move, { from: 0, to: 52, width: 7, dash: '14 10', head: 21 });
}

/** Where a piece comes back to when its move is taken back. A piece that is there already is not crossed. */
function guideMarks({ undoGuide: guide, board }: Game): string {
  if (!guide) return '';
  const [x, y] = centre(guide.to);
  const [ring, to] = board[guide.to] ? [47, 52] : [28, 34];
  // The words are as wide as a cell. They stand where neither the piece nor the board's edge is.
  const [fromX, fromY] = centre(guide.from);
  const isBelow = (fromX === x && fromY < y) || y - ring < 20;
  const place = `x="${x}" y="${isBelow ? y + ring + 26 : y - ring - 6}" text-anchor="middle"`;
  return `<g class="jg-guide">${arrow(guide, { from: 46, to, width: 5, dash: '11 9', head: 17 })}
    <circle cx="${x}" cy="${y}" r="${ring}" ${STROKE} stroke-width="5"/><text ${place}>回到这里</text></g>`;
}

const STROKE = 'fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round"';

/** `from` and `to`: how far from the middle of its cells it begins and ends, so that no face is crossed. */
function arrow(
  move: Step,
  look: { from: number; to: number; width: number; dash: string; head: number },
): string {
  const [[fromX, fromY], [toX, toY]] = [centre(move.from), centre(move.to)];
  const [dx, dy] = [Math.sign(toX - fromX), Math.sign(toY - fromY)];
  const [tipX, tipY] = [toX - dx * look.to, toY - dy * look.to];
  const [backX, backY] = [tipX - dx * look.head, tipY - dy * look.head];
  const wing = 0.6 * look.head;
  return `<path d="M${fromX + dx * look.from} ${fromY + dy * look.from}L${tipX} ${tipY}" ${STROKE} stroke-width="${look.width}" stroke-dasharray="${look.dash}"/>
    <path d="M${backX + dy * wing} ${backY + dx * wing}L${tipX} ${tipY}L${backX - dy * wing} ${backY - dx * wing}" ${STROKE} stroke-width="${look.width}"/>`;
}
