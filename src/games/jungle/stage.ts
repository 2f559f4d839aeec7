import { cardPlace } from '../shared/cards';
import { game } from './game';
import type { LevelKey } from './levels';

/** Which screen of the game is up, and at which level one plays. */
export const stage = { view: 'pick' as 'pick' | 'game', level: 'normal' as LevelKey };

export const isPlaying = (): boolean => stage.view === 'game' && !game.winner;

/** The question or result over the game. */
export const cards = cardPlace();
