import { marksOf } from '../../shell/layer';
import type { taps } from './zone';

export const use = marksOf<typeof taps>();

export type ButtonId = Extract<keyof typeof taps, `#${string}`>;
