import { closest } from '../../core/markup/dom';

const KEEPS = '[data-keep-focus]';

/**
 * Pressing a control that carries `data-keep-focus` leaves the keyboard up and the caret where it is.
 * The press takes the focus, not the click that follows.
 */
export function bindKeepFocus(): void {
  document.addEventListener('mousedown', (event) => {
    if (closest(event.target, KEEPS)) event.preventDefault();
  });
  // A disabled button hears no `mousedown`, and whoever taps "发送" twice meets one.
  document.addEventListener('pointerdown', (event) => {
    if (closest(event.target, ':disabled')?.closest(KEEPS)) event.preventDefault();
  });
}
