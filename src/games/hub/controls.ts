import { controlTable } from '../shared/controls';

/** The controls of the hub and of gomoku. */
export const { mark, addControls, useControl, use, useWith } = controlTable('data-gm');
