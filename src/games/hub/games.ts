import type { Markup } from '../../core/markup/html';
import type { IconName } from '../../core/markup/icons';
import type { Room } from '../../shell/page/room';
import type { Result } from '../shared/daily-coins';

/** What the hub shows of a game, and how it opens it. Each game says so itself, in its `entry.ts`. */
export interface Game {
  /** Names the control of its card. */
  control: string;
  drawing: IconName;
  /** The address of its picture. */
  cover: string;
  title: string;
  text: string;
  tag?: string;
  /** In the place of the tag: what the day's games have earned, for a game that pays. */
  coins?(): { pending: number; gamesToday: number };
  /** What a game against her is called in the hub's lists: 五子棋 */
  label?: string;
  /** What else the foot of the hub says of it. */
  note?: string;
  records?: Records;
  /** Fetched while the member looks at the hub: whoever does is about to choose a game. */
  room?: Room<unknown>;
  open(hub: Hub): void;
}

/** The finished games that the hub lists. */
interface Records {
  /** Names the control of each. */
  control: string;
  /** The newest first. */
  all(): readonly PlayedGame[];
  /** By its place among them. Whoever plays in the hub itself has a control of its own for that. */
  open?(i: number, onClose: () => void): void;
}

export interface PlayedGame {
  r: Result;
  /** Its end in ms. */
  t: number;
  /** Moves of both sides. */
  n: number;
  /** The level, as it is shown. */
  d: string;
  /** The last words of its row: whether there is more to see. */
  more: Markup;
}

interface Hub {
  /** The way back from a game with a layer of its own. */
  show(): void;
  close(): void;
}

/** In the order in which they have loaded: that of `games/room.ts`. */
export const games: Game[] = [];

export const addGame = (game: Game): void => void games.push(game);
