import { cardPlace } from '../shared/cards';

/** The question or result over the game. */
export const cards = cardPlace();
