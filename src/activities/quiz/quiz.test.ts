import { expect, test } from 'vitest';
import { ApiError } from '../../core/server/request';
import { highlightExp } from './highlight';
import { LIMIT_MS, readDay } from './read-quiz';
import { errText } from './server';
import { fmtMs } from './words';

test.each([
  [-5, '0 秒'],
  [59_499, '59 秒'],
  [59_500, '1 分 00 秒'],
  [65_000, '1 分 05 秒'],
])('%s ms are shown as %s', (ms, shown) => {
  expect(fmtMs(ms)).toBe(shown);
});

const SIGN_IN = '登录状态已失效，请重新登录';
const GENERAL = '服务暂时不可用，请稍后再试';

test.each([
  [null, '操作失败，请稍后再试'],
  [new ApiError('网络异常', 401, null), SIGN_IN],
  [new Error('Session timeout'), SIGN_IN],
  [new Error('The request was aborted'), '网络不稳定，请稍后重试'],
  [new ApiError('', 409, { error: '今天的机会已用完' }), '今天的机会已用完'],
  [new Error('一'.repeat(48)), '一'.repeat(48)],
  [new Error('一'.repeat(49)), GENERAL],
  [new Error('“活动”还没有开始'), GENERAL],
])('%s is told as "%s"', (error, words) => {
  expect(errText(error)).toBe(words);
});

test.each([
  [4000, 4000],
  [0, 0],
  ['2500', 2500],
  [-1, LIMIT_MS],
  [null, LIMIT_MS],
  [undefined, LIMIT_MS],
])('a question sent with %s ms left has %s', (remainingMs, left) => {
  const { attempt } = readDay({ attempt: { current: { remainingMs, opts: ['一', '', '三'] } } });
  expect(attempt?.current).toMatchObject({ remainingMs: left, opts: ['一', '', '三'] });
});

const green = (words: string) => `<mark class="qz-hl">${words}</mark>`;
const gold = (words: string) => `<mark class="qz-hl2">${words}</mark>`;

test.each([
  ['a sign inside an entity', '"39" & 39', '39', `&quot;${green('39')}&quot; &amp; ${green('39')}`],
  ['a single sign', '选 A，因为 A', 'A', '选 A，因为 A'],
  ['the answer in a title', '《边城》写湘西', '边城', `${gold(`《${green('边城')}》`)}写湘西`],
  [
    'a title in the answer',
    '是鲁迅《故乡》',
    '鲁迅《故乡》',
    `是${green(`鲁迅${gold('《故乡》')}`)}`,
  ],
  ['a title too long', `《${'长'.repeat(29)}》`, '短的', `《${'长'.repeat(29)}》`],
])('the key point of an explanation is marked: %s', (_, words, answer, marked) => {
  expect(highlightExp(words, answer).text).toBe(marked);
});
