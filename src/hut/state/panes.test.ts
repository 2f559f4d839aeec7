import { expect, test, vi } from 'vitest';
import { forgetPlace } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { showPane } from './panes';
import type { Pane } from './record';
import { ensure } from './state';

vi.mock('../../shell/page/render');

test('a page begins at its top, but one that is returned to is found as it was left', () => {
  ui.view = 'zhiri';
  ensure().pane = 'room';
  const beginsAtTop = (pane: Pane) => {
    vi.mocked(forgetPlace).mockClear();
    showPane(pane);
    return vi.mocked(forgetPlace).mock.calls.length > 0;
  };
  const way = [
    'list',
    'read',
    'read',
    'list',
    'room',
    'phone',
    'shop',
    'phone',
    'cart',
    'checkout',
  ];
  const tops = [...way, 'cart', 'fridge', 'room'].filter((pane) => beginsAtTop(pane as Pane));
  expect(tops).toEqual(['list', 'read', 'read', 'phone', 'shop', 'cart', 'checkout', 'fridge']);
});
