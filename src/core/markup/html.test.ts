import { expect, test } from 'vitest';
import { html, list } from './html';

test('rows that go by one name all stand in their list, were it thousands', () => {
  const names = [...Array.from({ length: 10_000 }, () => 'a'), 'a+1', 'b'];
  const { lists } = list('rows', names, String, (name) => html`<i>${name}</i>`);
  const keys = lists?.[0]?.items.map(({ key }) => key);
  expect(new Set(keys).size).toBe(names.length);
  expect(keys?.[0]).toBe('a');
  expect(keys?.at(-1)).toBe('b');
});
