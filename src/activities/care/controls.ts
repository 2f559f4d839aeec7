import { marksOf } from '../../shell/frame/layer';
import type { taps } from './zone';

export const use = marksOf<typeof taps>();

export type ButtonId = Extract<keyof typeof taps, `#${string}`>;
