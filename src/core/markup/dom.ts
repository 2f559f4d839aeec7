import type { Markup } from './html';

/**
 * The one place where markup enters the page. Browsers that know trusted types then refuse markup
 * from anywhere else; the tests run with that switched on.
 */
interface Policy {
  createHTML(text: string): string;
  createScriptURL(address: string): string;
}
interface TrustedTypes {
  createPolicy(name: string, rules: Policy): Policy;
}

const types = (globalThis as { trustedTypes?: TrustedTypes }).trustedTypes;
const policy = types?.createPolicy('quenlo', {
  createHTML: (text) => text,
  createScriptURL: (address) => address,
});

export function setMarkup(element: Element, markup: Markup): void {
  // Browsers drop the line break with which a field begins.
  const text = markup.text.replace(/<textarea[^>]*>(?=\n)/g, '$&\n');
  element.innerHTML = policy ? policy.createHTML(text) : text;
}

/** Puts markup in the place of the caret, as if it had been typed: its member can undo it. */
export function typeMarkup({ text }: Markup): void {
  document.execCommand('insertHTML', false, policy ? policy.createHTML(text) : text);
}

/** What stands in an element now, as text that only `setMarkup` or a reader of markup may use. */
export function markupOf(element: Element): string {
  return element.innerHTML;
}

/** The elements that the markup stands for, not yet on the page. */
function elementsOf(markup: Markup): HTMLElement[] {
  const holder = document.createElement('template');
  setMarkup(holder, markup);
  return [...holder.content.children] as HTMLElement[];
}

/** The one element that the markup stands for. */
export function elementOf(markup: Markup): HTMLElement {
  const element = elementsOf(markup)[0];
  if (!element) throw new Error('dom: this markup holds no element');
  return element;
}

/** The element with this id, when it is on the page and of the kind asked for. */
export function byId<T extends HTMLElement = HTMLElement>(
  id: string,
  kind?: abstract new () => T,
): T | null {
  const found = document.getElementById(id);
  return found && (!kind || found instanceof kind) ? (found as T) : null;
}

/** The nearest element at or above the one an event met that fits the selector. */
export function closest(target: EventTarget | null, selector: string): HTMLElement | null {
  return target instanceof Element ? target.closest<HTMLElement>(selector) : null;
}

/** A script of this build that works beside the page. */
export function startWorker(address: string): Worker {
  return new Worker(policy ? policy.createScriptURL(address) : address, { type: 'module' });
}
