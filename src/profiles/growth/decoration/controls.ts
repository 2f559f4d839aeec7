import { marksOf } from '../../../shell/frame/layer';
import type { taps } from './panel';

export const use = marksOf<typeof taps>();
