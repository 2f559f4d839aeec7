import { marksOf } from '../../../shell/layer';
import type { taps } from './panel';

export const use = marksOf<typeof taps>();
