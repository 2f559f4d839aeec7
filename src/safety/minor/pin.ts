import { byId } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import { objectionPlace } from '../../shell/frame/objection';
import { digest, protection } from './record';

const LENGTH = 6;

export function isPin(typed: string): boolean {
  return /^[0-9]{6}$/.test(typed);
}

/** Once a server has answered for the account, it alone judges the PIN. */
export function isKnownWrong(pin: string): boolean {
  const { hasPwd, pwd, server } = protection.get();
  return hasPwd && pwd !== '' && !server && digest(pin) !== pwd;
}

/** Not called a password to the browser: it would offer to keep the PIN, and then hand it to the child. */
export function pinField(id: string, label: string, placeholder: string): Markup {
  return html`
    <label class="field">
      <span class="field-label">${label}</span>
      <input id="${id}" class="input" type="password" inputmode="numeric" maxlength="${LENGTH}" autocomplete="one-time-code"
        enterkeyhint="next" placeholder="${placeholder}">
    </label>
    ${objectionPlace()}`;
}

export function typedPin(id: string): string {
  return byId(id, HTMLInputElement)?.value.trim() ?? '';
}
