import { controlTable } from '../shared/controls';

/** The controls of the game by the name in their `data-mi`. */
export const { addControls, useControl } = controlTable();
