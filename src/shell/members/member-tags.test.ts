import { expect, test } from 'vitest';
import type { Person } from '../../core/records';
import { minorTag, nameTag, titleResolve, titleTag } from './member-tags';

test.each<[string, Person['title'] & {}, string]>([
  ['a known title', 'achFirst', '初见檀园'],
  ['an achievement', 'achWords', '笔下生花'],
  ['a key without a name', 'achUnheardOf', ''],
  ['a key of every object', 'constructor', ''],
  ['a Chinese one', '听潮人', '听潮人'],
  ['one with a name of its own', { key: 'achFirst', name: ' 守岛人 ' }, '守岛人'],
  ['a name of blanks', { key: 'achFirst', name: '  ' }, '初见檀园'],
])('the title that a member wears: %s', (_, title, name) => {
  expect(titleResolve({ title }).name).toBe(name);
});

test('a member without a title wears no chip, and a title is no markup', () => {
  expect(titleTag({ title: null }).text).toBe('');
  expect(titleTag({ titleName: '<b>' }).text).toContain('<b>&lt;b&gt;</b>');
});

test('the team needs no other badge', () => {
  const team = { official: true, v: true, minor: true };
  expect(nameTag(team).text).toContain('官方认证');
  expect(nameTag(team).text).not.toContain('vbadge');
  expect(nameTag({ v: true }).text).toContain('vbadge');
  expect(minorTag(team).text).toBe('');
  expect(minorTag({ minorMode: true }).text).toContain('未成年人保护');
});
