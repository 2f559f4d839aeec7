import { byId, closest } from '../../core/markup/dom';
import { mustUpdate } from '../frame/must-update';
import { pageOf } from '../state/pages';
import { ui } from '../state/ui';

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

/** Controls that are no buttons of the browser's own: it gives them the focus, but none of their keys. */
const LIKE_BUTTONS = '[role="button"], [role="group"][data-act]';

function onKeyDown(event: KeyboardEvent): void {
  const { target } = event;
  const isPress = event.key === 'Enter' || event.key === ' ';
  if (isPress && target instanceof HTMLElement && target.matches(LIKE_BUTTONS)) {
    // A space would also scroll the page.
    event.preventDefault();
    if (!event.repeat) target.click();
    return;
  }
  // Enter also picks a candidate of the input method; that one belongs to the text.
  if (event.key !== 'Enter' || event.isComposing || event.keyCode === 229) return;
  const send = pageOf(ui.view).sends?.[closest(event.target, '[id]')?.id ?? ''];
  if (!send && !closest(event.target, FINISHED)) return;
  event.preventDefault();
  if (!send) closeKeyboard();
  else if (!mustUpdate()) send();
}

function onInput({ target }: Event): void {
  if (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) {
    pageOf(ui.view).typed?.[target.id]?.(target.value);
  }
}
