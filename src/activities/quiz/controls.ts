import { marksOf } from '../../shell/layer';
import type { taps } from './open';

export const use = marksOf<typeof taps>();
