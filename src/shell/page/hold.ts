import { tell } from '../../core/base/native';
import { byId, closest } from '../../core/markup/dom';
import { attr, type Markup } from '../../core/markup/html';
import { mustUpdate } from '../frame/must-update';
import { bindGlide, stopsGlide } from './glide';

/** What has a menu that opens when it is held. */
export type Held = 'chat' | 'msg' | 'post' | 'comment';

/** Opens the menu of what the mark names; nothing when that has gone. */
type OpenMenu = (...marked: string[]) => void;

const menus = new Map<string, OpenMenu>();

/** Every room adds its own, as it adds its pages. */
export function addMenus(table: Partial<Record<Held, OpenMenu>>): void {
  for (const [kind, open] of Object.entries(table)) menus.set(kind, open);
}

/** Marks an element that can be held. */
export function held(kind: Held, ...marked: (string | number)[]): Markup {
  return attr('data-hold', [kind, ...marked].join('|'));
}

const HOLD_FOR = 480;
/** The phone's menu for copying stays away from these. */
const OWN_MENU = '[data-hold], .bubble, .post-text, .comment-text, .mail-body';

let pressed: HTMLElement | null = null;
let timer = 0;
let opened = false;

/** Opens the menu of what is held still. Any movement means something else: a scroll, a swipe. */
export function bindHold(): void {
  bindGlide();
  const frame = byId('frame');
  frame?.addEventListener('touchstart', press, { passive: true });
  frame?.addEventListener('touchmove', release, { passive: true });
  frame?.addEventListener('touchend', (event) => {
    release();
    // Lifting the finger would tap whatever item of the menu has come up under it.
    if (opened) event.preventDefault();
    opened = false;
  });
  for (const end of ['touchcancel', 'mouseup', 'mouseleave']) frame?.addEventListener(end, release);
  frame?.addEventListener('mousedown', press);
  frame?.addEventListener('contextmenu', (event) => {
    if (closest(event.target, OWN_MENU)) event.preventDefault();
  });
}

function press(event: TouchEvent | MouseEvent): void {
  release();
  opened = false;
  const { clientX = 0, clientY = 0 } = 'touches' in event ? (event.changedTouches[0] ?? {}) : event;
  // Where news had just moved the page, the event still names what has been put back from under the finger.
  const target = document.elementFromPoint(clientX, clientY);
  pressed = stopsGlide(event) ? null : closest(target, '[data-hold]');
  if (pressed) timer = window.setTimeout(openForPressed, HOLD_FOR);
}

function release(): void {
  clearTimeout(timer);
  pressed = null;
}

function openForPressed(): void {
  const element = pressed;
  if (!element?.isConnected) return;
  pressed = null;
  opened = true;
  tell('vibrate', 12);
  const [kind = '', ...marked] = (element.dataset.hold ?? '').split('|');
  if (!mustUpdate()) menus.get(kind)?.(...marked);
}
