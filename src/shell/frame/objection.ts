import { byId, closest } from '../../core/markup/dom';
import { attr, html, type Markup } from '../../core/markup/html';
import { ApiError } from '../../core/server/request';
import { toast, troubleOf } from './toast';

/**
 * Where a field says what is wrong with it: right after its `.field`. It stays empty in the markup, so
 * that no repaint takes the words away. A key that changes with the form begins anew.
 *
 *   html`<label class="field">…<input id="groupName" class="input"></label>${objectionPlace()}`
 *   if (!name) objectTo('groupName', '请填写群聊名称');
 */
export function objectionPlace(key?: string): Markup {
  return html`<span class="objection" role="alert"${attr('data-key', key)}></span>`;
}

/** Which field a refusal speaks of: the first whose pattern fits its words. */
export type Subjects = Readonly<Record<string, RegExp>>;

/**
 * Says why the server did not take a form. What it refuses about a field stays readable beside that field,
 * as our own objections do; everything else is said in passing.
 */
export function sayRefusal(
  error: unknown,
  otherwise: string,
  subjects: Subjects,
  own: HTMLElement | null = null,
): void {
  const words = troubleOf(error, otherwise);
  const isRefusal = error instanceof ApiError && error.status < 500;
  const named = Object.entries(subjects).find(([, pattern]) => pattern.test(words))?.[0];
  const field = named ? byId(named) : own;
  if (isRefusal && field) objectTo(field, words);
  else toast(words);
}

/** Says what is wrong with a field, beside it, and leads there. The first new letter takes it back. */
export function objectTo(target: string | HTMLElement | null, words: string): void {
  const field = typeof target === 'string' ? byId(target) : target;
  const place = (closest(field, '.field, .agree') ?? field)?.nextElementSibling;
  if (!field || !place?.matches('.objection')) {
    toast(words);
    field?.focus();
    return;
  }
  const say = (objection: string): void => {
    place.textContent = objection;
    field.classList.toggle('is-wrong', objection !== '');
    field.setAttribute('aria-invalid', String(objection !== ''));
  };
  say(words);
  field.focus();
  place.scrollIntoView({ block: 'nearest' });
  field.addEventListener('input', () => say(''), { once: true });
}
