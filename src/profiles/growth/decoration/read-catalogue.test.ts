import { expect, test } from 'vitest';
import { FALLBACK_TITLES, GROUP_LABEL } from './catalogue';
import { normalizeEquipped, normalizeOwned, readCatalogue } from './read-catalogue';

test('what a server leaves out of its catalogue is filled in', () => {
  const reply = { frames: [{ code: 'lv4' }, { name: '雪', ring: 'snow' }, 'nonsense'] };
  expect(readCatalogue('frame', reply)).toEqual([
    { id: 'lv4', name: '流光头像框', group: 'level', condition: '等级达到 LV4', style: 'lv4' },
    { id: 'frame_1', name: '雪', group: 'other', condition: '', style: 'snow' },
  ]);
  expect(readCatalogue('title', { catalog: 'no list', titles: [{ key: 'x' }] })).toBe(
    FALLBACK_TITLES,
  );
});

test('a group of any name leaves the panel standing', () => {
  const [item] = readCatalogue('frame', { frames: [{ id: 'x', group: '__proto__' }] });
  expect(GROUP_LABEL[item?.group ?? '']).toBeUndefined();
});

test('what is owned and worn comes in several shapes', () => {
  expect([...normalizeOwned('title', { ownedTitles: [{ key: 'a' }, 'b', 7, {}] })]).toEqual([
    ...['a', 'b', '7'],
  ]);
  expect([...normalizeOwned('frame', { unlocked: { lv2: true, lv4: 0 } })]).toEqual(['lv2']);
  for (const equipped of ['lv2', { id: 'lv2' }, { frameId: 'lv2' }]) {
    expect(normalizeEquipped('frame', { equipped })).toBe('lv2');
  }
  expect(normalizeEquipped('title', { equipped: null, title: { key: 'a' } })).toBe('a');
  expect(normalizeEquipped('frame', { equipped: true })).toBe('');
});
