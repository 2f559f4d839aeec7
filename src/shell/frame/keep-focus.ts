import { closest } from '../../core/markup/dom';

/**
 * Pressing a control that carries `data-keep-focus` leaves the keyboard up and the caret where it is.
 * The press takes the focus, not the click that follows.
 */
export function bindKeepFocus(): void {
  document.addEventListener('mousedown', (event) => {
    if (closest(event.target, '[data-keep-focus]')) event.preventDefault();
  });
}
