/*
 * Plays a cue by the hut's settings, read anew at each call.
 */
import { ensure } from '../state/state';
import { type Cue, playCue } from './cues';

export function sfx(cue: Cue): void {
  playCue(cue, ensure().settings);
}
