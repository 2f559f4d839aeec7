import type { Action } from '../core/act';
import { G } from '../core/app';
import { toast } from '../shell/toast';

/** The tap that opens an activity. What plays on the page ends first; a failure is said, never thrown. */
export function opener(
  entry: () => (() => void) | undefined,
  words: { failed: string; missing: string },
): Action {
  return {
    run() {
      G.stopAudioBus?.();
      const open = entry();
      if (!open) {
        toast(words.missing);
        return;
      }
      try {
        open();
      } catch {
        toast(words.failed);
      }
    },
  };
}
