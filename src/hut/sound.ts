/*
 * Plays a cue by the settings the hut holds at that moment.
 */
import { type Cue, playCue } from './cues';
import { ensure } from './state';

export function sfx(cue: Cue): void {
  playCue(cue, ensure().settings);
}
