/*
 * Checks the words of the security page against data shaped like the server's. Raw objects go
 * through the real readers, then through the functions that build markup, and the result is
 * reduced to plain text for comparison. Tables of cases cover the score and its explanation, the
 * appeals card and the state cards; single tests cover restriction ends, the mute form and the
 * cut-off of the report list.
 */
import { expect, test, vi } from 'vitest';
import { localTime } from '../../core/base/time';
import type { Markup } from '../../core/markup/html';
import { readAppealState, readSecurity } from '../../core/readers/read-security';
import type { Me, MyReport, Security } from '../../core/records';
import { secAppealRestrictions } from './appeal/form';
import { secAppealsHTML } from './appeals-card';
import { secBreakdownBlockHTML, secScoreNoteText } from './breakdown';
import { secReportsHTML } from './reports';
import { secRestrictionItemsHTML, secUntilText } from './restrictions';
import {
  matrixHTML,
  secAccountCardHTML,
  secDeviceCardHTML,
  secRiskStatusHTML,
} from './state-cards';

/**
 * A minute ahead, so that mutes and limits ending then still count as running throughout the
 * tests.
 */
const SOON = Date.now() + 60_000;
vi.stubGlobal('navigator', { userAgent: 'Android 14' });

/** As the server sends it. */
function standing(sent: object): Security {
  // The score defaults to 100, so a case names only what departs from a full score.
  return readSecurity({ score: 100, ...sent }) as Security;
}

/**
 * Icons go first together with their content; then each tag becomes a space and runs of white
 * space shrink to one. Texts in neighbouring elements therefore stay apart by a single space.
 */
function words(markup: Markup): string {
  return markup.text
    .replace(/<svg.*?<\/svg>/gs, '')
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
}

// The columns are the data sent, the expected level, the note under the score and the breakdown
// rows. A score of 130 reads like 100, and 89.5 is still below the band that starts at 90. A level
// sent along, as with 95, wins over the one the score would give. The last case, at 29 days, is
// one short of the 30 from which inactivity is mentioned.
test.each<[object, string, RegExp, RegExp]>([
  [{}, '优秀', /当前没有扣分项。绑定/, /保持正常活跃即可/],
  [{ score: 130 }, '优秀', /当前没有扣分项。绑定/, /保持正常活跃即可/],
  [{ score: 89.5 }, '良好', /历史扣分已移出计分/, /历史累计或已移出计分/],
  [{ score: -5 }, '高风险', /历史扣分已移出/, /历史累计/],
  [{ score: 95, level: '良好' }, '良好', /历史扣分/, /历史累计/],
  [
    { score: 90, scoreCap: 90, scoreBeforeCap: 100 },
    '优秀',
    /封顶 90 分（未受限应为 100 分）；解除/,
    /封顶 90 分（未受限应为 100 分），解除/,
  ],
  [
    {
      score: 70,
      breakdown: [
        { key: 'penalty', label: '禁言', value: -10 },
        { key: 'inactivity', label: '不活跃', value: -5 },
        { key: 'days', label: '连续签到', value: 3 },
        { key: 'none', label: '核实', value: 0 },
      ],
      inactivityDays: 30,
      inactivityPenalty: true,
    },
    '受限',
    /^禁言 -10；不活跃 30 天，最多只压到 85 分。处罚满 180 天/,
    /禁言 -10 不活跃 -5 连续签到 \+3 核实 0/,
  ],
  [{ inactivityDays: 29, inactivityPenalty: true }, '优秀', /当前没有扣分项/, /保持/],
])('why the score of %o is what it is', (sent, level, note, rows) => {
  const sec = standing(sent);
  expect(sec.level).toBe(level);
  expect(secScoreNoteText(sec)).toMatch(note);
  expect(words(secBreakdownBlockHTML(sec))).toMatch(rows);
});

test('a restriction says what ends it', () => {
  // Each item tests one step of precedence: permanent beats an end date, an end date beats the
  // score as source, and without either the source decides the words.
  const restrictions = [
    { key: 'a', label: '发帖', permanent: true, until: SOON },
    { key: 'b', label: '私信', until: SOON, source: 'score', threshold: 75 },
    { key: 'c', source: 'score' },
    { key: 'riskControl', label: '发言', source: 'risk' },
  ];
  const sec = standing({ restrictions });
  expect(sec.restrictions?.map(secUntilText)).toEqual([
    '永久限制',
    `解封时间：${localTime(SOON)}`,
    '提升安全分后自动解除',
    '处罚解除后自动恢复',
  ]);
  // The third item was sent without a label, so a general one stands in for it.
  expect(words(secRestrictionItemsHTML(sec))).toContain('功能限制 安全分低于 0 分 · 提升');
});

const MUTE = { key: 'mute', label: '发言' };
const POSTS = { key: 'post', label: '发帖' };

// The head is the text of the main button or its substitute; the lines are the whole list after
// it. In the last case one kind was granted and another upheld, and only the upheld outcome may
// appear.
test.each<[string, object, head: string, lines: string]>([
  ['nothing', {}, '当前无可申诉处罚', '禁言申诉 当前无生效处罚 功能受限申诉 当前无生效处罚'],
  [
    'a mute',
    { muted: true, restrictions: [MUTE] },
    '发起申诉',
    '禁言申诉 可申诉 · 剩余 2 次 1 项限制 去申诉 功能受限申诉 当前无生效处罚',
  ],
  [
    'a mute and a feature',
    { muted: true, restrictions: [MUTE, POSTS], appeals: { mute: { remaining: 0 } } },
    '选择申诉类型',
    '禁言申诉 本次处罚的申诉次数已用尽 1 项限制 功能受限申诉 可申诉 · 剩余 2 次 1 项限制 去申诉',
  ],
  [
    'both risk states, being looked at',
    {
      riskControl: { active: true },
      riskReview: { active: true },
      appeals: {
        risk: { remaining: 0, pending: true },
        mute: { lastResult: 'granted' },
        restrict: { lastResult: 'upheld' },
      },
    },
    '发起申诉',
    '风险管控申诉 审核中，请勿重复提交 2 项限制 禁言申诉 当前无生效处罚 功能受限申诉 当前无生效处罚 上次申诉经复审维持原判。',
  ],
])('what can be appealed: %s', (_, sent, head, lines) => {
  // Anchored at the end and joined to the close of the introduction, so an extra line or button
  // makes the case fail.
  expect(words(secAppealsHTML(standing(sent)))).toMatch(
    new RegExp(`最多 2 次。 ${head} ${lines}$`),
  );
});

test('the form of a mute shows its end, wherever the server has put it', () => {
  // The end is sent beside the list and not on the mute itself. It must reach the mute but not the
  // limit on posts.
  const state = readAppealState({ restrictions: [MUTE, POSTS], mutedUntil: SOON });
  expect(secAppealRestrictions(state, 'mute')).toMatchObject([{ key: 'mute', until: SOON }]);
  expect(secAppealRestrictions(state, 'restrict')).toMatchObject([{ key: 'post', until: 0 }]);
  // Reading the list for the form must not write the end back into the state.
  expect(state.restrictions?.[0]?.until).toBe(0);
});

// After the account data come the words expected on the device card, on the account card and in
// the matrix, then the number of warning bars. A case id alone is enough for a device or a review
// to count, but not for a risk control marked inactive. The mute ending at 1 is long past and
// holds nothing back.
test.each<[string, Partial<Me>, device: string, account: string, matrix: string, bars: number]>([
  ['nothing', {}, '状态正常', '状态正常', '实时监测 设备风控 实时监测', 0],
  [
    'states that were lifted',
    { riskControl: { active: false, caseId: 'k' }, riskReview: {}, muted: true, muteUntil: 1 },
    '状态正常',
    '状态正常',
    '实时监测 设备风控 实时监测',
    0,
  ],
  [
    'risk control and a mute',
    { riskControl: { mode: 'abuse' }, muteUntil: SOON },
    '状态正常',
    '已被限制',
    '管控中 设备风控 实时监测',
    2,
  ],
  [
    'a device that a case names',
    { riskDevice: { caseId: 'k' } },
    '已被风控',
    '状态正常',
    '实时监测 设备风控 实时监测',
    0,
  ],
  [
    'a flagged device and its review',
    { riskDevice: { active: true }, riskReview: { caseId: 'k' } },
    '已被风控',
    '发帖需先审核',
    '实时监测 设备风控 发帖先审',
    2,
  ],
  ['a mute', { muteUntil: SOON }, '状态正常', '部分功能受限', '实时监测 设备风控 实时监测', 1],
  [
    'a ban, whatever else',
    { banned: true, riskReview: { caseId: 'k' } },
    '状态正常',
    '已被封禁',
    '实时监测 设备风控 发帖先审',
    1,
  ],
])('what holds the account back: %s', (_, given, device, account, matrix, bars) => {
  const me = given as Me;
  expect(words(secDeviceCardHTML(me))).toMatch(new RegExp(`^当前设备${device}`));
  expect(words(secAccountCardHTML(me))).toMatch(new RegExp(`^当前账号${account}`));
  expect(words(matrixHTML(me))).toContain(`举报风控 ${matrix}`);
  // Splitting gives one piece more than there are occurrences of the class name, hence the 1 taken
  // off.
  expect(secRiskStatusHTML(me).text.split('sec-bar').length - 1).toBe(bars);
});

test('six reports stand on the page, the others behind a button', () => {
  // Thirty characters, so that the shortening to 22 shows in the expected text.
  const report = { target: '潮'.repeat(30), status: 'done', act: '', ts: 0 } as MyReport;
  const shown = (count: number) =>
    words(secReportsHTML({ myReports: Array<MyReport>(count).fill(report) } as Me));
  expect(shown(6)).not.toContain('查看更多记录');
  // Seven is the first count that brings the button. The total names all seven, while exactly six
  // lines stand before it.
  expect(shown(7)).toMatch(/共 7 条 (内容 · 潮{22} 已核实 未填写理由 ){6}查看更多记录$/);
});
