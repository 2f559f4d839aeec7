/*
 * Ties `use` to the quiz's taps through a type-only import, which loads nothing at run time.
 */
import { marksOf } from '../../shell/frame/layer';
import type { taps } from './open';

export const use = marksOf<typeof taps>();
