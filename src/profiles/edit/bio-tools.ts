import { byId } from '../../core/dom';
import { toast } from '../../shell/toast';
import { MARK_LEVELS, type Mark } from '../bio';
import { mayFrom } from './gates';

const TOOLS: Readonly<Record<Mark, { command: string; name: string }>> = {
  b: { command: 'bold', name: '加粗' },
  i: { command: 'italic', name: '斜体' },
  u: { command: 'underline', name: '下划线' },
};

/** Marks the chosen words of the biography, or those that are written next. */
export function markBio(mark: Mark): void {
  const { command, name } = TOOLS[mark];
  const level = MARK_LEVELS[mark];
  if (!mayFrom(level, `LV${level} 后解锁${name}`)) return;
  byId('editBio')?.focus();
  document.execCommand(command);
}

export function explainLocked(need: string | undefined): void {
  toast(`LV${Number(need) || MARK_LEVELS.b} 后解锁`);
}
