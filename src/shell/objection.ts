import { byId, closest } from '../core/dom';
import { attr, html, type Markup } from '../core/html';
import { toast } from './toast';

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
