import { expect, test } from 'vitest';
import { POLICY_NOTICE_VERSION } from '../../shell/news/policy-version';
import { RULES } from '../rules';
import { QNL_POLICIES } from './documents';
import { readPolicy } from './policy-markup';

type Name = keyof typeof QNL_POLICIES;

const text = (name: Name) => QNL_POLICIES[name].html.text;
const words = (name: Name) => text(name).replace(/<[^>]+>|\s/g, '');
const found = (name: Name, pattern: RegExp) =>
  [...text(name).matchAll(pattern)].map((one) => one[1]);

test.each<
  [name: Name, sections: number, parts: number, tables: number, notes: number, links: Name[]]
>([
  ['terms', 10, 0, 0, 0, ['community', 'copyright', 'privacy']],
  ['privacy', 12, 6, 2, 1, []],
  ['minor', 9, 0, 0, 1, []],
  ['support', 7, 0, 0, 1, []],
  ['community', 10, 4, 0, 0, ['copyright', 'privacy', 'terms']],
  ['copyright', 8, 0, 0, 1, ['terms']],
])('%s keeps its form', (name, sections, parts, tables, notes, links) => {
  const policy = QNL_POLICIES[name];
  expect(policy.title).toBe(RULES[name]);
  expect(found(name, /<h2><span class="num">(\d\d)</g)).toEqual(
    Array.from({ length: sections }, (_, i) => String(i + 1).padStart(2, '0')),
  );
  expect(found(name, /<(h3)>/g)).toHaveLength(parts);
  expect(found(name, /<(table)>/g)).toHaveLength(tables);
  expect(found(name, /class="(note)"/g)).toHaveLength(notes);
  expect(found(name, /data-policy="(\w+)"/g).sort()).toEqual(links);
  for (const [, to, title] of text(name).matchAll(/data-policy="(\w+)">《(.+?)》</g)) {
    expect(title).toBe(RULES[to ?? '']);
  }
  // A sign of the notation that is still there was not understood.
  expect(`${policy.meta} ${words(name)}`).not.toMatch(/[*#{}|[\]]|---|undefined/);
});

test('the privacy policy says by far the most, the support policy the least', () => {
  const lengths = Object.fromEntries(
    Object.keys(RULES).map((name) => [name, words(name as Name).length]),
  );
  const sorted = Object.values(lengths).sort((a, b) => a - b);
  expect(lengths.support).toBe(sorted[0]);
  expect(lengths.privacy).toBeGreaterThan(2 * (lengths.terms ?? 0));
});

test('who gives pictures to the phones is named by the releases that have somebody do it', () => {
  const text =
    '# 政策\n\n- 日期\n\n| 谁 |\n| -- |\n| 图片服务（{host}） |\n| 天气服务 |\n\n---\n\n- 联系';
  const rows = (host: string) =>
    [...readPolicy(text, { host }).html.text.matchAll(/<td[^>]*>(.+?)</g)].map((one) => one[1]);
  expect(rows('img.example')).toEqual(['图片服务（img.example）', '天气服务']);
  expect(rows('')).toEqual(['天气服务']);
});

test('the notice about new policies names the version that the policies carry', () => {
  for (const { meta } of [QNL_POLICIES.privacy, QNL_POLICIES.minor]) {
    expect(meta.text).toContain(`<span>政策版本：${POLICY_NOTICE_VERSION}</span>`);
  }
});
