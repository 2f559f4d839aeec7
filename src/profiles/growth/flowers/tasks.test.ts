import { expect, test } from 'vitest';
import { normalizeFlowerTasks } from './tasks';

test.each<[string, unknown, string[]]>([
  ['a list without names', [{}, {}, {}, {}], ['checkin', 'post', 'invite', 't3']],
  ['an empty list', [], []],
  ['a record of some', { invite: {}, other: {}, post: {} }, ['post', 'invite']],
  ['a record of others', { other: {} }, ['checkin', 'post', 'invite']],
  ['nothing', undefined, ['checkin', 'post', 'invite']],
])('flower tasks from %s', (_, sent, keys) => {
  expect(normalizeFlowerTasks(sent).map(({ key }) => key)).toEqual(keys);
});
