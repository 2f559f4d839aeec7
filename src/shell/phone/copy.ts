import { ask } from '../../core/base/native';
import { toast } from '../frame/toast';

const WORDS = {
  nothing: '没有可复制的文字',
  /** Older web views have their own way of copying. */
  oldWay: '已复制',
  failed: '复制失败，请长按文字手动复制',
};

/** Puts the text on the phone's clipboard and says so. */
export function copyText(
  text: string | null | undefined,
  confirmation = '已复制',
  words = WORDS,
): void {
  const copied = text?.trim();
  if (!copied) {
    toast(words.nothing);
    return;
  }
  if (ask('copy', copied) === true) {
    toast(confirmation);
    return;
  }
  // Pages that did not come over a safe connection have no clipboard.
  const clipboard = navigator.clipboard as Clipboard | undefined;
  if (!clipboard) {
    legacyCopy(copied, words);
    return;
  }
  clipboard.writeText(copied).then(
    () => toast(confirmation),
    () => legacyCopy(copied, words),
  );
}

/** Copies out of a field that nobody sees, the way of older web views. */
function legacyCopy(text: string, words: typeof WORDS): void {
  const focused = document.activeElement;
  const field = document.createElement('textarea');
  field.value = text;
  // Without it the keyboard would come up for a moment.
  field.readOnly = true;
  field.style.cssText = 'position: fixed; left: -9999px; opacity: 0';
  document.body.append(field);
  field.focus({ preventScroll: true });
  field.setSelectionRange(0, text.length);
  const copied = runCopy();
  field.remove();
  if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
  toast(copied ? words.oldWay : words.failed);
}

function runCopy(): boolean {
  try {
    return document.execCommand('copy');
  } catch {
    return false;
  }
}
