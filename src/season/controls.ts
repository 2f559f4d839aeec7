import { marksOf } from '../shell/frame/layer';
import type { askTaps } from './home/ask-pane';
import type { taps } from './overlay';
import type { personaTaps } from './persona/persona-pane';
import type { radioTaps } from './radio/pane';

export const use = marksOf<typeof taps & typeof askTaps & typeof personaTaps & typeof radioTaps>();
