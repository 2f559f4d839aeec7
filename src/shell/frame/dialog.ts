import { attempt } from '../../core/base/attempt';
import { plain } from '../../core/base/text';
import { elementOf } from '../../core/markup/dom';
import { attr, type Child, html, join, type Markup } from '../../core/markup/html';
import { wordsAtStake } from '../words/typed-text';
import { dropWords, setWords, wordsIn } from '../words/words';
import { objectionPlace, objectTo, type Subjects, sayRefusal } from './objection';
import { closeOverlay, isOpenOverlay, mountOverlay } from './overlay';
import { toastError } from './toast';

/** What is wrong, and with which field when it is not the dialog's own. */
export type Objection = string | { field: string; words: string };

// biome-ignore lint/suspicious/noConfusingVoidType: most handlers return nothing
type Answer = string | true | void;

export interface DialogOptions {
  title?: Markup | string;
  /** Placed first. A field of class `dialog-input` in it counts as the dialog's text field. */
  html?: Markup;
  /** Plain text keeps its line breaks. */
  desc?: Markup | string;
  /** A line to type in, or a field that grows where more may be written than a line holds. */
  input?: boolean;
  /** The first field of `html` takes the keyboard, as the dialog's own field does. */
  typing?: boolean;
  maxlength?: number;
  placeholder?: string;
  value?: string;
  /**
   * Where its words wait (`words.ts`) when nobody receives them, the phone ends the app, or the member turns
   * to something else. Only cancel gives them up.
   */
  place?: string;
  okText?: string;
  /** The empty text hides the button. */
  cancelText?: string;
  danger?: boolean;
  className?: string;
  /** A text says what is wrong with the typed value and keeps the dialog open. */
  validate?(value: string): Objection | undefined;
  /**
   * The same goes for a text that this returns. A promise keeps the dialog open, with every word in it,
   * until it is kept; when it fails, the dialog stays and says why.
   */
  onOk?(value: string): Answer | Promise<Answer>;
  /** What is said when that fails without words of its own. */
  otherwise?: string;
  /** Fields that the server may refuse, by words of its refusal. All others speak of the dialog's own field. */
  refuses?: Subjects;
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
  const { title, place, okText = '确定', cancelText = '取消' } = options;
  // A title may say where its line may break. `plain` would make a space of that, in the middle of a word.
  const label = typeof title === 'string' ? title : plain(title?.text.replaceAll('<wbr>', ''));
  const dialog = elementOf(html`
    <div role="dialog" aria-modal="true" ${attr('aria-label', label || null)}>
      <div class="dialog-body">
        <h3>${title}</h3>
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
  const ok = dialog.querySelector<HTMLButtonElement>('.dlg-ok');
  const cancel = dialog.querySelector<HTMLButtonElement>('.dlg-cancel');
  /** While they are being sent, nobody is asked about the words. */
  let isAnswering = false;
  let wasSent = false;
  let value = '';
  const end = (answer: Objection | Answer): void => {
    if (answer && answer !== true) {
      if (typeof answer === 'string') objectTo(field, answer);
      else objectTo(answer.field, answer.words);
      return;
    }
    if (place && field) {
      // Whoever wrote on meanwhile finds that again.
      if (field.value === value) dropWords(place);
      else setWords(place, field.value);
    }
    closeOverlay(dialog);
    options.afterClose?.();
  };
  /** What is on its way cannot be taken back any more. */
  const setBusy = (isBusy: boolean): void => {
    for (const button of [ok, cancel]) if (button) button.disabled = isBusy;
    ok?.classList.toggle('is-busy', isBusy);
  };
  const confirm = async (): Promise<void> => {
    value = field?.value ?? '';
    isAnswering = true;
    const answer = options.validate?.(value) || options.onOk?.(value);
    if (!(answer instanceof Promise)) {
      isAnswering = false;
      end(answer);
      return;
    }
    wasSent = true;
    setBusy(true);
    let trouble: unknown = null;
    try {
      const objection = await answer;
      // Whoever has closed it meanwhile has gone on to something else.
      if (isOpenOverlay(dialog)) end(objection);
    } catch (error) {
      trouble = error;
    }
    isAnswering = false;
    setBusy(false);
    if (trouble === null) return;
    const { otherwise = '操作失败，请稍后重试', refuses = {} } = options;
    if (isOpenOverlay(dialog)) sayRefusal(trouble, otherwise, refuses, field);
    else toastError(trouble, otherwise);
  };
  cancel?.addEventListener('click', () => {
    closeOverlay(dialog);
    // What could not be sent waits for a better line.
    if (place && !wasSent) dropWords(place);
    options.onCancel?.();
  });
  ok?.addEventListener('click', () => void confirm());

  mountOverlay(dialog, 'dialog', {
    keepAudio: options.keepAudio !== false,
    atStake: () => (isAnswering ? '' : wordsAtStake(dialog, place)),
    keep() {
      if (!place || !field) return;
      if (field.value !== (wordsIn(place) || field.defaultValue)) setWords(place, field.value);
    },
  });
  if (options.input || options.typing) setTimeout(startTyping, FOCUS_AFTER, dialog);
  attempt(() => options.onOpen?.(dialog));
  return dialog;
}

/** Unless the member, or a password manager, is in a field already. The dialog itself has the focus first. */
function startTyping(dialog: HTMLElement): void {
  const fields = 'input, textarea';
  if (dialog.isConnected && !document.activeElement?.matches(fields)) {
    dialog.querySelector<HTMLElement>(fields)?.focus();
  }
}

/** As many signs as a dialog shows side by side, and a few more. */
const ONE_LINE = 24;

function textField({ place, value, placeholder, maxlength = 120 }: DialogOptions): Markup {
  const words = (place && wordsIn(place)) || value;
  const common = html`class="dialog-input" inputmode="text" autocomplete="off" autocapitalize="sentences"
      spellcheck="false" lang="zh-CN" maxlength="${maxlength}" placeholder="${placeholder}"`;
  return html`
    ${
      maxlength > ONE_LINE
        ? html`<textarea rows="2" ${common}>${words}</textarea>`
        : html`<input type="text" enterkeyhint="done" ${common} value="${words}">`
    }
    ${objectionPlace()}`;
}

/** Text as members wrote it, its line breaks included. */
function withBreaks(words: Markup | string): Child {
  return typeof words === 'string' ? join(words.split('\n'), html`<br>`) : words;
}
