import type { Screen } from '../shared/game-layer';
import type { Music } from '../shared/music';

/**
 * Gomoku has no layer of its own: it is played in the hub's, where three of the screens are its own. This is
 * all that the hub knows of it.
 */
export interface Gomoku {
  screens: Readonly<Record<'pick' | 'game' | 'detail', () => Screen>>;
  music: Music;
  isPlaying(): boolean;
  drawBoards(): void;
  /** The way back from its board. */
  askBack(): void;
  /** Another screen comes up: what the game still waited for does not come any more. */
  leave(): void;
}

/** It loads with the hub, and is there before anything can be tapped. */
export let gomoku: Gomoku;

export function addGomoku(arrived: Gomoku): void {
  gomoku = arrived;
}
