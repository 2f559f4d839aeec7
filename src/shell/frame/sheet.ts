import { G } from '../../core/base/app';
import { elementOf } from '../../core/markup/dom';
import { attr, html, Markup } from '../../core/markup/html';
import { type IconName, icon } from '../../core/markup/icons';
import { closeOverlay, mountOverlay } from './overlay';

export interface SheetItem {
  label: string;
  /** A second, smaller line. */
  sub?: string;
  icon?: IconName | Markup;
  danger?: boolean;
  onClick?(): void;
}

export interface SheetOptions {
  title?: string;
  /** Whom it is about, below the title. */
  about?: string;
  /** Lays the entries out in a way of its own. */
  className?: string;
  /** Entries that do not apply may be left as false, null or undefined. */
  items: readonly (SheetItem | false | null | undefined)[];
}

/** A list of things to do, sliding up from the foot of the screen. */
export function openSheet({ title, about, className, items }: SheetOptions): void {
  const offered = items.filter((item): item is SheetItem => Boolean(item));
  const entries = offered.map(
    (item) => html`
      <button type="button" class="${item.danger ? 'sheet-item danger' : 'sheet-item'}">
        ${item.icon && html`<span class="si-ico">${item.icon instanceof Markup ? item.icon : icon(item.icon)}</span>`}${item.sub ? html`<span>${item.label}<small>${item.sub}</small></span>` : item.label}
      </button>`,
  );
  const sheet = elementOf(html`
    <div role="dialog" aria-modal="true" ${attr('aria-label', title || '请选择')}>
      <div class="sheet-grip"></div>
      ${title && html`<div class="sheet-title">${title}</div>`}
      ${about && html`<div class="sheet-about">${about}</div>`}
      ${className ? html`<div class="${className}">${entries}</div>` : entries}
      <button type="button" class="sheet-cancel">取消</button>
    </div>`);
  for (const [i, button] of sheet.querySelectorAll('.sheet-item').entries()) {
    button.addEventListener('click', () => {
      closeOverlay(sheet);
      // Within the same tap: only then may an item open a file chooser.
      offered[i]?.onClick?.();
    });
  }
  sheet.querySelector('.sheet-cancel')?.addEventListener('click', () => closeOverlay(sheet));
  mountOverlay(sheet, 'sheet');
}

declare module '../../core/base/app' {
  interface App {
    openSheet?(options: SheetOptions): void;
  }
}
G.openSheet = openSheet;
