import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hostile } from '../../standin/hostile';
import { Store } from '../core/document/store';
import { hutPage } from './page';
import { cloudOf } from './state/copy';
import { mergeCopy } from './state/merge';
import { readHutMessage } from './state/read-hut';
import { PANES } from './state/record';
import { ensure, forgetAll } from './state/state';
import { keepMessages } from './talk/messages';
import { readStatus } from './talk/status';
import { chatUi } from './talk/ui';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-12-30T21:00').getTime() });
  vi.stubGlobal('document', { querySelector: () => null, querySelectorAll: () => [] });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const ATTACK = /<img src=x|data-act="logout"|<script|<svg\/onload|<\/textarea><\/style>/;

test('whatever the server sends, every page of the hut stands, and no word becomes markup', () => {
  const copy = {
    ...cloudOf(ensure()),
    name: '阿汐',
    named: true,
    roomStart: Date.now() - 9 * 86_400_000,
    confirmBuy: 'egg',
    cart: [{ id: 'egg', n: 2 }],
    bag: [{ id: 'milk', n: 2 }],
    fridge: [{ id: 'noodle', n: 2 }],
    mailNotices: [{ id: 'n1', title: '通知', body: '内容', ts: 1, read: false }],
    mailBodies: { l0: '第一封信' },
    diarySnap: {
      0: { ts: 1, title: '开头', wx: '晴', body: '写给<span class="zhiri-name">阿汐</span>' },
    },
    mealHistory: { '2026-12-29': { meals: { lunch: { name: '番茄面', line: '好吃' } } } },
    meals: { lunch: { name: '番茄面', line: '好吃' } },
    noteText: '晚安',
    noteDay: '2026-12-30',
  };
  const message = { r: 'a', text: '你来啦', parts: ['你来啦'], image: '/media/a.jpg', ts: 5 };
  const status = { enabled: true, configured: true, eligible: true, usage: { limit: 9 } };
  for (const malice of ['markup', 'addresses', 'ids', 'types', 'missing', 'huge'] as const) {
    for (let seed = 1; seed <= 12; seed++) {
      Store.get().me.uid = `u${malice}${seed}`;
      const hut = ensure();
      mergeCopy(hut, hostile(copy, malice, seed) as Record<string, unknown>);
      const said = readHutMessage(hostile(message, malice, seed));
      if (said) keepMessages([said]);
      chatUi().status = readStatus(hostile(status, malice, seed));
      for (const pane of PANES) {
        Object.assign(hut, { pane, mailOpen: pane === 'notice' ? hut.mailNotices[0]?.id : '0' });
        expect(hutPage.draw().text, `${malice} ${seed} ${pane}`).not.toMatch(ATTACK);
      }
    }
  }
  forgetAll();
});
