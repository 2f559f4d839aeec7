import { byId } from '../../core/markup/dom';
import { toast } from '../../shell/frame/toast';
import { type Format, formatText } from '../../shell/page/format-text';
import { MARK_LEVELS } from '../bio';
import { mayFrom } from './gates';

const TOOLS: Readonly<Record<Format, { level: number; name: string }>> = {
  bold: { level: MARK_LEVELS.b, name: '加粗' },
  italic: { level: MARK_LEVELS.i, name: '斜体' },
  underline: { level: MARK_LEVELS.u, name: '下划线' },
};

/** Marks the chosen words of the biography, or those that are written next. */
export function markBio(format: Format): void {
  const { level, name } = TOOLS[format];
  const field = byId('editBio');
  if (!field || !mayFrom(level, `LV${level} 后解锁${name}`)) return;
  if (document.activeElement !== field) field.focus();
  formatText(field, format);
}

export function explainLocked(need: string | undefined): void {
  toast(`LV${Number(need) || MARK_LEVELS.b} 后解锁`);
}
