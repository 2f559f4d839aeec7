import { attr, type Markup } from '../../core/html';
import { controlTable } from '../shared/controls';

/** The controls of the hub and of gomoku, by the name in their `data-gm`. */
export const { addControls, useControl } = controlTable();

/** Makes an element a control. */
export const gm = (name: string): Markup => attr('data-gm', name);
