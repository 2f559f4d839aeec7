import { expect } from '@playwright/test';
import { test } from './modules';

type Html = typeof import('../src/core/html');
type Paint = typeof import('../src/core/paint');

test('a list moves as few of its items as it can', async ({ page, load }) => {
  const markup = await load<Html>('core/html');
  const painter = await load<Paint>('core/paint');
  const rows = [
    ['abcd', 'abcd', ''],
    ['abcd', 'xabcd', 'x'],
    ['pabcd', 'abcdp', 'p'],
    ['abcdp', 'pabcd', 'p'],
    ['abcdef', 'bcaxef', 'ax'],
    ['abc', 'xyz', 'xyz'],
  ] as const;
  const moved = await page.evaluate(
    ([{ html, list }, { paint }, changes]) => {
      const view = (keys: string) =>
        html`<div data-list="row">${list('row', [...keys], String, (key) => html`<p>${key}</p>`)}</div>`;
      return changes.map(([before, after]) => {
        const box = document.createElement('div');
        paint(box, view(before));
        const observer = new MutationObserver(() => {});
        observer.observe(box, { childList: true, subtree: true });
        paint(box, view(after));
        const added = observer.takeRecords().flatMap((one) => [...one.addedNodes]);
        const texts = added.map((node) => node.textContent).sort();
        return [before, box.textContent, texts.join('')];
      });
    },
    [markup, painter, rows] as const,
  );
  expect(moved).toEqual(rows);
});
