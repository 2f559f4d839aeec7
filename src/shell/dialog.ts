import { elementOf } from '../core/dom';
import { attr, type Child, html, join, type Markup } from '../core/html';
import { objectionPlace, objectTo } from './objection';
import { closeOverlay, isCurrentOverlay, mountOverlay } from './overlay';
import { showAtOnce } from './render';

/** What is wrong, and with which field when it is not the dialog's own. */
export type Objection = string | { field: string; words: string };

export interface DialogOptions {
  title?: string;
  /** Placed first. A field of class `dialog-input` in it counts as the dialog's text field. */
  html?: Markup;
  /** Plain text keeps its line breaks. */
  desc?: Markup | string;
  /** A line to type in, or a field that grows where more may be written than a line holds. */
  input?: boolean;
  maxlength?: number;
  placeholder?: string;
  value?: string;
  okText?: string;
  /** The empty text hides the button. */
  cancelText?: string;
  danger?: boolean;
  className?: string;
  /** A text says what is wrong with the typed value and keeps the dialog open. */
  validate?(value: string): Objection | undefined;
  /** The same goes for a text that this returns. */
  // biome-ignore lint/suspicious/noConfusingVoidType: most handlers return nothing
  onOk?(value: string): string | void;
  onCancel?(): void;
  onOpen?(dialog: HTMLElement): void;
  /** Runs after OK has closed the dialog. */
  afterClose?(): void;
  /** Dialogs leave what plays alone unless this is false. */
  keepAudio?: boolean;
}

/** The keyboard needs the dialog in its place before it opens. */
const FOCUS_AFTER = 260;

export function openDialog(options: DialogOptions): HTMLElement {
  const { okText = '确定', cancelText = '取消' } = options;
  const dialog = elementOf(html`
    <div role="dialog" aria-modal="true" ${attr('aria-label', options.title || null)}>
      <div class="dialog-body">
        <h3>${options.title}</h3>
        ${options.html}
        ${options.desc && html`<div class="dialog-desc">${withBreaks(options.desc)}</div>`}
        ${options.input && textField(options)}
      </div>
      <div class="dialog-acts">
        <button type="button" class="dlg-cancel" ${attr('hidden', !cancelText)}>${cancelText}</button>
        <button type="button" class="${options.danger ? 'dlg-ok danger' : 'dlg-ok'}">${okText}</button>
      </div>
    </div>`);
  if (options.className) dialog.className = options.className;

  const field = dialog.querySelector<HTMLInputElement | HTMLTextAreaElement>('.dialog-input');
  const cancel = (): void => {
    closeOverlay();
    options.onCancel?.();
  };
  const confirm = (): void => {
    const value = field?.value ?? '';
    const objection = options.validate?.(value) || options.onOk?.(value);
    if (objection) {
      if (typeof objection === 'string') objectTo(field, objection);
      else objectTo(objection.field, objection.words);
      return;
    }
    // The handler may have opened the next dialog, which has taken this one's place already.
    if (isCurrentOverlay(dialog)) closeOverlay();
    options.afterClose?.();
  };
  dialog.querySelector('.dlg-cancel')?.addEventListener('click', () => showAtOnce(cancel));
  dialog.querySelector('.dlg-ok')?.addEventListener('click', () => showAtOnce(confirm));

  mountOverlay(dialog, 'dialog', options.keepAudio !== false);
  if (options.input) setTimeout(() => field?.focus(), FOCUS_AFTER);
  try {
    options.onOpen?.(dialog);
  } catch {
    // The dialog stays usable without what its opener wanted to add.
  }
  return dialog;
}

/** As many signs as a dialog shows side by side, and a few more. */
const ONE_LINE = 24;

function textField({ value, placeholder, maxlength = 120 }: DialogOptions): Markup {
  const common = html`class="dialog-input" inputmode="text" autocomplete="off" autocapitalize="sentences"
      spellcheck="false" lang="zh-CN" maxlength="${maxlength}" placeholder="${placeholder}"`;
  return html`
    ${
      maxlength > ONE_LINE
        ? html`<textarea rows="2" ${common}>${value}</textarea>`
        : html`<input type="text" enterkeyhint="done" ${common} value="${value}">`
    }
    ${objectionPlace()}`;
}

/** Text as members wrote it, its line breaks included. */
function withBreaks(words: Markup | string): Child {
  return typeof words === 'string' ? join(words.split('\n'), html`<br>`) : words;
}
