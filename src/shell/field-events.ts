import { byId, closest } from '../core/dom';
import { pageOf } from './pages';
import { ui } from './ui';

/** What the fields of the pages do while members type. Bound once; pages come and go. */
export function bindFieldEvents(): void {
  const stage = byId('stage');
  const now = (): void => {
    ui.lastInputAt = Date.now();
  };
  document.addEventListener('input', now, true);
  document.addEventListener('focusin', now, true);
  stage?.addEventListener('scroll', onScroll, { capture: true, passive: true });

  byId('frame')?.addEventListener('keydown', onKeyDown);
  stage?.addEventListener('input', onInput);
}

function onScroll(event: Event): void {
  ui.lastScrollAt = Date.now();
  const { target } = event;
  if (target instanceof HTMLElement && target.id === 'topicRow') ui.topicScroll = target.scrollLeft;
}

/** In these fields the keyboard's own key says that its member is done with it. */
const FINISHED = 'input[enterkeyhint="done"], input[enterkeyhint="search"]';

function closeKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}

function onKeyDown(event: KeyboardEvent): void {
  // Enter also picks a candidate of the input method; that one belongs to the text.
  if (event.key !== 'Enter' || event.isComposing || event.keyCode === 229) return;
  const send = pageOf(ui.view).sends?.[closest(event.target, '[id]')?.id ?? ''];
  if (!send && !closest(event.target, FINISHED)) return;
  event.preventDefault();
  (send ?? closeKeyboard)();
}

function onInput({ target }: Event): void {
  if (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) {
    pageOf(ui.view).typed?.[target.id]?.(target.value);
  }
}
