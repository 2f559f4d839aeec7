import { cardPlace } from '../shared/cards';
import type { Race } from './race';

/** Which screen is up, and the running game. */
export const stage = {
  view: 'pick' as 'pick' | 'game' | 'rules' | 'list' | 'detail',
  race: null as Race | null,
  /** Her last words. */
  say: '',
  /** The finished game that is looked at, by its place in the list. */
  detail: 0,
};

export const isRacing = (): boolean => stage.race !== null && !stage.race.result;

/** The question or result over the game, which goes on beneath it. */
export const cards = cardPlace();
