import { tell } from '../../core/base/native';
import { readKey } from '../../core/base/storage';
import { Store } from '../../core/document/store';
import type { TickKind } from '../../core/markup/act';
import { byId, closest } from '../../core/markup/dom';
import { Sfx } from '../../core/sound/tap-sound';

/** One tap may reach several listeners; within this time (ms) they make one sound. */
const SPACING = 420;
/** A tap sounds on the way down already; its click comes within this time. */
const SAME_TAP = 700;

let last = Number.NEGATIVE_INFINITY;
/** The phone took the touch for a scroll: whatever click still comes is no tap. */
let scrolled = false;

/** The short sound that acknowledges a tap: the phone's own in the shell, ours in a browser. */
export function playTick(kind: TickKind = 'nav'): void {
  const now = performance.now();
  if (scrolled || now - last < SPACING || !isSoundOn()) return;
  last = now;
  if (tell('tick', kind) || Sfx.recently(SAME_TAP)) return;
  Sfx.play();
}

function isSoundOn(): boolean {
  return Store.get().settings.sound !== false && readKey('qnl.sfxOff') !== '1';
}

const PLAIN_BUTTONS = 'button, [role="button"]';
/** The answers of the personality test, and the cards of the games. */
const CHOICES = '.sv-choice, .bd-game';
/** The dispatcher sounds for its own controls; the others want to be silent. */
const SOUND_ELSEWHERE = '[data-act], #tabbar, [data-silent]';

/** Gives a sound to every button that is not an action. */
export function bindTicks(): void {
  const noteScroll = ({ type }: PointerEvent): void => {
    scrolled = type === 'pointercancel';
  };
  byId('stage')?.addEventListener('pointercancel', noteScroll, true);
  document.addEventListener('pointerdown', noteScroll, true);
  document.addEventListener('click', onClick, true);
}

function onClick({ target }: MouseEvent): void {
  const button = closest(target, PLAIN_BUTTONS);
  if (!button || button.matches(':disabled') || button.closest(SOUND_ELSEWHERE)) return;
  playTick(button.matches(CHOICES) ? 'toggle' : 'tick');
}
