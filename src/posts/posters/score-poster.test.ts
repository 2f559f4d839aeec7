import { expect, test } from 'vitest';
import { blankMe } from '../../core/base/blank';
import { blankSecurity } from '../../core/readers/read-security';
import type { Me } from '../../core/records';
import { standingOf } from './score-poster';

test('the poster says of an account what holds it back', () => {
  const free = '当前账号未被限制';
  const limited = '当前账号已被限制（禁言 / 限流 / 封禁）';
  const reviewed = '当前账号发帖需先审核';
  const score = (value: number, more = {}) => ({
    security: { ...blankSecurity(), score: value, level: '', ...more },
  });
  const rows: [
    Partial<Me>,
    account: string,
    level: string,
    ok: [account: boolean, device: boolean],
  ][] = [
    [score(75), free, '良好', [true, true]],
    [score(74.5), limited, '受限', [false, true]],
    [score(Number.NaN), limited, '高风险', [false, true]],
    [{ ...score(100), muteUntil: 2 }, limited, '优秀', [false, true]],
    [{ ...score(100), muteUntil: 1 }, free, '优秀', [true, true]],
    [score(90, { riskReview: {} }), reviewed, '优秀', [false, true]],
    [
      { ...score(90), riskControl: { active: false }, riskDevice: { active: true } },
      free,
      '优秀',
      [true, false],
    ],
  ];
  for (const [me, words, level, ok] of rows) {
    const { account, device, ...standing } = standingOf({ ...blankMe(), ...me }, 1);
    expect([account.words, standing.level, [account.ok, device.ok]]).toEqual([words, level, ok]);
  }
});
