import { isRecord, listOf } from '../../../core/base/read';
import { readFlowerTask } from '../../../core/readers/read-flowers';
import type { FlowerTask } from '../../../core/records';

const KEYS = ['checkin', 'post', 'invite'] as const;

const OPEN = { done: false, claimed: false, auto: false };

/** The tasks that stand there before the server has spoken. */
export const TASKS: readonly FlowerTask[] = [
  { ...OPEN, key: 'checkin', label: '今日签到', desc: '签到后领取 1 朵小花', reward: 1 },
  { ...OPEN, key: 'post', label: '今日首次发帖', desc: '当天发布任意一条社区帖子', reward: 1 },
  {
    ...OPEN,
    key: 'invite',
    label: '邀请新用户',
    desc: '邀请审核通过后自动到账',
    reward: 5,
    auto: true,
  },
];

/** Those of the demonstration, and of servers that send none. */
export function flowerDemoTasks(): FlowerTask[] {
  return [
    { ...OPEN, key: 'checkin', label: '每日签到', desc: '签到后领取 1 朵小花', reward: 1 },
    { ...OPEN, key: 'post', label: '发布一条帖子', desc: '当天发布任意一条社区帖子', reward: 1 },
    { ...OPEN, key: 'invite', label: '邀请新用户', desc: '邀请审核通过后领取 5 朵小花', reward: 5 },
  ];
}

/** The tasks of a reply: a list, or a record of the three that are known by name. */
export function normalizeFlowerTasks(sent: unknown): FlowerTask[] {
  if (Array.isArray(sent)) {
    return listOf(sent, readFlowerTask).map((task, i) => ({
      ...task,
      key: task.key || (KEYS[i] ?? `t${i}`),
    }));
  }
  const named = isRecord(sent)
    ? KEYS.flatMap((key) => {
        const task = readFlowerTask(sent[key]);
        return task ? [{ ...task, key }] : [];
      })
    : [];
  return named.length ? named : flowerDemoTasks();
}
