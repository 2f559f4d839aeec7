/*
 * Pins down how a member's face is drawn, through the ring classes from `frameClass` and the
 * markup text from `avatarHTML`. Both only read the person they are given, so tables of cases
 * suffice; the one shared state is a flag on `G`.
 */
import { afterEach, expect, test } from 'vitest';
import { G } from '../../core/base/app';
import type { Frame, Person } from '../../core/records';
import { avatarHTML, frameClass } from './avatar';

afterEach(() => {
  // Left set, the flag would give level rings to every later case without a frame.
  delete G.TEST_ALL_FRAMES;
});

const frame = (id: string, style = ''): Frame => ({ id, name: '', style, resource: '' });

// A worn frame wins over the level, unless cleaning empties its id: "***" falls back to level 4.
// `level` wins over `lv` even when 0.
test.each<[string, Person | null, string]>([
  ['nobody', null, ''],
  ['a worn frame before the level', { frame: frame('lv4'), lv: 2 }, 'av-frame-dyn av-frame-lv4'],
  [
    'its style before its id',
    { frame: frame('lv2', 'official-gold') },
    'av-frame-dyn av-frame-official-gold',
  ],
  ['an id that breaks out', { frame: 'lv2" onload="x' }, 'av-frame-dyn av-frame-lv2onloadx'],
  ['nothing left of the id', { frame: '***', lv: 4 }, 'av-frame-2'],
  ['a frame taken off', { frame: null, frameId: 'lv2' }, 'av-frame-dyn av-frame-lv2'],
  ['level 1', { lv: 1 }, ''],
  ['level 2', { lv: 2 }, 'av-frame-1'],
  ['level 0 beside another', { level: 0, lv: 5 }, ''],
  ['experience alone', { xp: 130 }, 'av-frame-1'],
])('the ring around a face: %s', (_, person, ring) => {
  expect(frameClass(person)).toBe(ring);
});

test('the build that shows every frame puts the highest ring around everybody', () => {
  G.TEST_ALL_FRAMES = true;
  // `avatarHTML` turns null into an empty person first; `frameClass(null)` gives no ring even with
  // the flag.
  expect(avatarHTML(null).text).toContain('av-frame-2');
});

// The letter is a whole code point, so an emoji is not cut in half.
test.each<[string, Person | undefined, string[]]>([
  ['nobody', undefined, ['>友<', '--a: #5B92FF']],
  ['an emoji in front', { name: '🌙月', avatar: 9 }, ['>🌙<', '--a: #FF9E62']],
  ['a photo', { name: '', photo: '/media/i_1.jpg' }, ['is-loading', '>友<', '/media/i_1.jpg']],
  [
    'the team, with a photo',
    { code: '100001', photo: '/media/i_1.jpg' },
    ['>官<', 'official-avatar.jpg'],
  ],
  ['a name that is markup', { name: '<img>' }, ['>&lt;<']],
])('a face: %s', (_, person, parts) => {
  const { text } = avatarHTML(person);
  for (const part of parts) expect(text).toContain(part);
});
