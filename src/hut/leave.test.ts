/*
 * Checks that the delayed end of leaving the hut does not pull the member out of a view opened in
 * the meantime.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DialogOptions } from '../shell/frame/dialog';
import { change, ui } from '../shell/state/ui';
import { back } from './leave';

// The dialog answers yes at once, so back() starts the fade without a tap.
vi.mock('../shell/frame/dialog', () => ({ openDialog: ({ onOk }: DialogOptions) => onOk?.('') }));
vi.mock('../shell/page/render');

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('document', { querySelector: () => null, querySelectorAll: () => [] });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('who opens a chat while the hut falls silent stays in that chat', () => {
  const visit = { view: 'zhiri', stack: [{ ...ui, view: 'community' }] } as const;
  for (const [opened, then] of [
    ['zhiri', 'community'],
    ['chat', 'chat'],
  ] as const) {
    // Each round gets its own copy of the stack, as going back may change it.
    change({ ...visit, stack: [...visit.stack] });
    back();
    // This falls between the yes and the timer, which looks at the view when it fires.
    change({ view: opened });
    vi.runAllTimers();
    expect(ui.view).toBe(then);
  }
});
