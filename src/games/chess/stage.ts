import { game } from './game';
import { readRecord } from './history';

export type Screen = 'pick' | 'game' | 'list' | 'detail';

/** Which screen of the game is up. */
export const stage = {
  view: 'pick' as Screen,
  /** The finished game that is looked at. */
  record: readRecord(null),
};

export const isPlaying = (): boolean => stage.view === 'game' && !game.over;
