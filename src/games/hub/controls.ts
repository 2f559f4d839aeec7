import { controlMarks } from '../shared/controls';
import type { controls } from './actions';

/** Cards and records are controls, too: their games name them (`games.ts`). */
export const { mark, use } = controlMarks<keyof typeof controls>('data-gm');
