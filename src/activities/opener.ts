import type { Action } from '../core/markup/act';
import { stopAudioBus } from '../media/stop-audio';
import { toast } from '../shell/frame/toast';

/** The tap that opens an activity. What plays on the page ends first; a failure is said, never thrown. */
export function opener(open: () => void, failed: string): Action {
  return {
    run() {
      stopAudioBus();
      try {
        open();
      } catch {
        toast(failed);
      }
    },
  };
}
