/*
 * Types the `data-jg` marks by the keys of `controls`; the type-only import loads nothing at
 * runtime.
 */
import { controlMarks } from '../shared/controls';
import type { controls } from './actions';

export type Control = keyof typeof controls;

export const { mark, use, useWith } = controlMarks<Control>('data-jg');
