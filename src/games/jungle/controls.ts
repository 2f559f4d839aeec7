import { controlTable } from '../shared/controls';

/** The controls of the game. */
export const { mark, addControls, useControl, use, useWith } = controlTable('data-jg');
