/*
 * Binds the shared control marks to this game's own action names.
 */
import { mark } from '../hub/controls';
import { controlMarks } from '../shared/controls';
import type { controls } from './actions';

export type Control = keyof typeof controls;

export const { use, useWith } = controlMarks<Control>(mark);
