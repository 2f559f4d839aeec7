import { expect } from '@playwright/test';
import fc from 'fast-check';
import { test } from './modules';

type Html = typeof import('../src/core/markup/html');
type Paint = typeof import('../src/core/markup/paint');

interface Drawing {
  name: string;
  note: string | null;
  photo: string | null;
  tone: string;
  rows: { key: string; text: string; kind: string }[];
}

const drawing = fc.record<Drawing>({
  name: fc.constantFrom('', '\n林汐'),
  note: fc.option(fc.constantFrom('一', '二')),
  photo: fc.option(fc.constantFrom('a', 'b')),
  tone: fc.constantFrom('', 'calm', 'loud calm'),
  rows: fc.array(
    fc.record({
      key: fc.constantFrom(...'abcdef'),
      text: fc.constantFrom('潮', '汐 <b>', ''),
      kind: fc.constantFrom('msg', 'date'),
    }),
    { maxLength: 8 },
  ),
});

test('every page becomes every other, and whatever stays the same is not touched', async ({
  page,
  load,
}) => {
  const markup = await load<Html>('core/markup/html');
  const painter = await load<Paint>('core/markup/paint');
  const faultsOf = (drawings: Drawing[]) =>
    page.evaluate(
      ([{ html, list, attr }, { paint, paintAnew }, pages]) => {
        const draw = ({ name, note, photo, tone, rows }: Drawing) => html`
          <header class="head ${tone}"><h1>${note}</h1>${note && html`<p>${note}</p>`}</header>
          <form>
            <input id="name"${attr('value', name || null)}>
            <textarea id="bio">${name}</textarea>
            <select id="year"><option>1</option><option${attr('selected', name !== '')}>2</option></select>
            <input id="yes" type="checkbox"${attr('checked', name !== '')}>
          </form>
          ${photo && html`<img src="data:,${photo}" alt="">`}
          <ul${attr('data-list', rows.length > 0 && 'rows')}>${
            rows.length > 0 &&
            list(
              'rows',
              rows,
              (row) => row.key,
              ({ text, kind }) => html`<li class="${kind}">${text}<input></li>`,
            )
          }</ul>
          <footer>${note}${rows.length}</footer>`;
        const looksOf = (box: Element): string => {
          const copy = box.cloneNode(true) as Element;
          for (const one of copy.querySelectorAll('[class]')) {
            const words = [...one.classList].filter((word) => word !== 'seen');
            one.className = words.sort().join(' ');
          }
          return copy.innerHTML.replace(/ class=""|\s+(?=<)/g, '');
        };
        const fieldsOf = (box: Element) =>
          [...box.querySelectorAll<HTMLInputElement>('form [id]')].map((field) =>
            field.type === 'checkbox' ? field.checked : field.value,
          );
        /** Each row by what it shows; the second of two equal ones has a name of its own. */
        const rowsOf = (box: Element, { rows }: Drawing) =>
          new Map(
            [...box.querySelectorAll('li')].map((element, i) => {
              const { key } = rows[i] ?? { key: '' };
              const twins = rows.slice(0, i).filter((row) => row.key === key).length;
              return [`${JSON.stringify(rows[i])} ${twins}`, element];
            }),
          );

        const [box, fresh] = [document.createElement('div'), document.createElement('div')];
        document.body.replaceChildren(box, fresh);
        const faults: unknown[] = [];
        let last: Drawing | undefined;
        for (const next of pages) {
          // Members type, pictures load, browsers mark.
          const typed = ['听潮', '两行\n字', '1', false];
          for (const one of box.querySelectorAll('*')) one.classList.add('seen');
          for (const [i, field] of [
            ...box.querySelectorAll<HTMLInputElement>('form [id]'),
          ].entries()) {
            if (field.type === 'checkbox') field.checked = false;
            else field.value = String(typed[i]);
          }
          for (const field of box.querySelectorAll<HTMLInputElement>('li input'))
            field.value = '写到一半';
          const standing = last && rowsOf(box, last);
          const form = box.querySelector('form');

          paint(box, draw(next));
          paintAnew(fresh, draw(next));
          if (looksOf(box) !== looksOf(fresh)) faults.push([looksOf(box), looksOf(fresh)]);
          const bio = fresh.querySelector('textarea')?.value;
          if (bio !== next.name) faults.push([bio, next.name]);
          const given = last?.name === next.name ? typed : fieldsOf(fresh);
          if (`${fieldsOf(box)}` !== `${given}`) faults.push([fieldsOf(box), given]);
          if (form && box.querySelector('form.seen') !== form)
            faults.push('the form is another one');
          for (const [row, element] of rowsOf(box, next)) {
            const before = standing?.get(row);
            if (before && (before !== element || !element.matches('.seen'))) faults.push(row);
            if (before && element.querySelector('input')?.value !== '写到一半') faults.push(row);
          }
          const observer = new MutationObserver(() => {});
          observer.observe(box, {
            attributes: true,
            characterData: true,
            childList: true,
            subtree: true,
          });
          paint(box, draw(next));
          if (observer.takeRecords().length) faults.push('the same page was written again');
          last = next;
        }
        return faults;
      },
      [markup, painter, drawings] as const,
    );
  await fc.assert(
    fc.asyncProperty(fc.array(drawing, { minLength: 2, maxLength: 4 }), async (drawings) => {
      expect(await faultsOf(drawings)).toEqual([]);
    }),
    { numRuns: 200 },
  );
});

test('a list moves as few of its items as it can', async ({ page, load }) => {
  const markup = await load<Html>('core/markup/html');
  const painter = await load<Paint>('core/markup/paint');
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

test('a tab stays itself while it is chosen, and a film keeps playing when what stood above it goes', async ({
  page,
  load,
}) => {
  const markup = await load<Html>('core/markup/html');
  const painter = await load<Paint>('core/markup/paint');
  const kept = await page.evaluate(
    ([{ html }, { paint }]) => {
      const view = (chosen: number, hint: boolean) => html`
        ${[0, 1].map((i) => html`<button class="${i === chosen && 'on'}">${i}</button>`)}
        ${hint && html`<div>提示</div>`}
        <div class="film"><video src="data:,"></video></div>`;
      const box = document.createElement('div');
      const parts = () => [...box.querySelectorAll('button, video')];
      paint(box, view(0, true));
      const before = parts();
      paint(box, view(1, false));
      return parts().map((part, i) => part === before[i]);
    },
    [markup, painter] as const,
  );
  expect(kept).toEqual([true, true, true]);
});
