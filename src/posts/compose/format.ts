import { attempt } from '../../core/base/attempt';
import { byId } from '../../core/markup/dom';
import { toast } from '../../shell/frame/toast';
import { type Format, formatText, select } from '../../shell/page/format-text';
import { ui } from '../../shell/state/ui';
import { readCompose } from './field';
import { composeLevel } from './level';

export const FORMATS = {
  bold: { need: 3, name: '加粗', mark: 'B' },
  italic: { need: 4, name: '斜体', mark: 'I' },
  underline: { need: 5, name: '下划线', mark: 'U' },
} as const satisfies Record<Format, object>;

/** Gives what is marked the format, or what is typed next. A second tap takes it back. */
export function applyFormat(format: Format): void {
  const { need, name } = FORMATS[format];
  if (composeLevel() < need) {
    toast(`LV${need} 后解锁${name}`);
    return;
  }
  const field = byId('composeText');
  if (!field) return;
  const apply = (): void => {
    if (!attempt(() => formatText(field, format))) {
      toast('格式没有生效，请把光标放在要输入的位置后再点一次');
    }
    const selection = document.getSelection();
    if (selection?.rangeCount) ui.composeRange = selection.getRangeAt(0).cloneRange();
    readCompose();
  };
  if (document.activeElement === field) {
    apply();
    return;
  }
  // Before the focus, which may turn what was marked into a caret.
  const marked = ui.composeRange;
  field.focus();
  if (marked && field.contains(marked.startContainer)) attempt(() => select(marked));
  setTimeout(apply);
}
