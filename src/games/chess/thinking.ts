import { engineAt } from '../shared/engine';
import { stopTimer } from './clock';
import workerAddress from './engine/chess-worker?worker&url';
import { type Answer, choose, type Question } from './engine/choose';
import { LEVELS } from './engine/levels';
import type { Move } from './engine/squares';
import { game } from './game';
import { aiLevel, chosen } from './levels';
import { bookMove } from './opening-book';
import { boardKey } from './rules';
import { checkLoopRounds } from './verdicts';

interface Budget {
  ms: number;
  nodes: number;
}

/** A game at random that drew the highest level has a budget of its own. */
const DRAWN_HIGHEST: Budget = { ms: 24_000, nodes: 22_000_000 };
/** How long she may think where nothing else can run meanwhile. */
const BLOCKING = 900;
/** How often she slips at the easy level. */
const SLIP = 0.08;

/** Longer than any turn: her own guard is stricter. */
const PATIENCE = 60_000;
export const engine = engineAt<Question, Answer>(workerAddress);

/** Rises with everything that changes the board or the turn: what is still being thought is void then. */
export let searchSerial = 0;
export let searchInfo = { nodes: 0, depth: 0, stopped: false };
let testBudget: Budget | null = null;

export function setSearchBudget(nodes = 50_000, ms = 0): void {
  testBudget = { nodes, ms };
}

/** Her move, found while the page waits; without a cap that can take as long as the level allows. */
export function chooseAiMoveSync(capMs = Number.POSITIVE_INFINITY): Move | null {
  return settle(choose(question(ownBudget(capMs))));
}

/** Her move, found beside the page. Null when she has none, or when the game changed meanwhile. */
export async function searchBeside(capMs: number, mostMs: number): Promise<Move | null> {
  const serial = searchSerial;
  const drawn = chosen.difficulty === 'random' && aiLevel() === 3;
  const { ms, nodes } = drawn ? DRAWN_HIGHEST : ownBudget(capMs);
  const asked = question({ ms: Math.max(1, Math.min(ms, mostMs)), nodes });
  const answer = await engine.ask(asked, PATIENCE);
  if (serial !== searchSerial) return null;
  // A phone that starts no worker gets a quick move instead of none.
  return settle(answer ?? choose({ ...asked, ms: Math.min(asked.ms || BLOCKING, BLOCKING) }));
}

function ownBudget(capMs: number): Budget {
  const { ms, nodes } = LEVELS[aiLevel()];
  return { ms: Math.min(ms, capMs), nodes };
}

function question(budget: Budget): Question {
  return {
    board: boardKey(),
    level: aiLevel(),
    recent: game.moves.slice(-6),
    seen: game.posCounts,
    noChecks: checkLoopRounds('b') >= 2,
    avoid: game.aiAvoid,
    book: bookMove(),
    habits: game.learnCtx,
    ...(testBudget ?? budget),
  };
}

/** The easy level now and then takes its second or third best move. */
function settle({ move, ranking, nodes, depth, stopped }: Answer): Move | null {
  searchInfo = { nodes, depth, stopped };
  if (aiLevel() > 0 || ranking.length < 2 || Math.random() >= SLIP) return move;
  return ranking[Math.random() < 0.5 ? 1 : Math.min(2, ranking.length - 1)] ?? move;
}

/** Whatever she is thinking of, or about to, is no longer wanted. */
export function stopThinking(): void {
  searchSerial += 1;
  engine.abandon();
  stopTimer('aiTimer', 'aiGuardTimer');
  game.aiThinking = false;
}
