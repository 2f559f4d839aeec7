import { friendsOf, levelOf, postCount, streakOf } from './growth';
import type { Member } from './records';
import type { World } from './world';

interface Achievement {
  key: string;
  name: string;
  target: number;
  count(world: World, member: Member): number;
  /** How many members can ever hold it. */
  limit?: number;
}

const one = () => 1;
const none = () => 0;
const posts = (world: World, member: Member) => postCount(world, member);
const friends = (world: World, member: Member) => friendsOf(world, member).length;
const streak = (world: World, member: Member) =>
  Math.max(member.streakBest, streakOf(world, member));
const likes = (world: World, member: Member) =>
  world.posts.reduce((sum, post) => sum + (post.uid === member.uid ? post.likes.length : 0), 0);
const comments = (world: World, member: Member) =>
  world.posts.reduce(
    (sum, post) => sum + post.comments.filter((comment) => comment.uid === member.uid).length,
    0,
  );
const nights = (world: World, member: Member) =>
  world.posts.filter(
    (post) => post.uid === member.uid && (new Date(post.ts).getUTCHours() + 8) % 24 < 5,
  ).length;
const flowers = (_: World, member: Member) =>
  member.flowerLog.reduce((sum, entry) => sum + (entry.to ? -entry.delta : 0), 0);
const invites = (world: World, member: Member) =>
  [...world.members.values()].filter(
    (other) => other.invitedBy?.uid === member.uid && other.invitedBy.status === 'approved',
  ).length;
const wins = (game: string, difficulty: string) => (_: World, member: Member) =>
  member.games.filter(
    (record) => record.game === game && record.difficulty === difficulty && record.result === 'win',
  ).length;

const ALL: readonly Achievement[] = [
  { key: 'achFirst', name: '初见檀园', target: 1, count: one },
  { key: 'achSocial', name: '社交达人', target: 20, count: friends },
  { key: 'achCreator', name: '创作新星', target: 10, count: posts },
  { key: 'achFame', name: '小有名气', target: 50, count: likes },
  { key: 'achStay', name: '常驻檀园', target: 3, count: streak },
  { key: 'achComment', name: '热心评论', target: 20, count: comments },
  { key: 'achStar', name: '流量明星', target: 200, count: likes },
  { key: 'achStreak', name: '七日不辍', target: 7, count: streak },
  { key: 'achVeteran', name: '圈中大佬', target: 6, count: (w, m) => levelOf(w, m).lv },
  { key: 'achNight', name: '深夜调音', target: 1, count: nights },
  { key: 'achFounder', name: '开坛元老', target: 1, count: none, limit: 1 },
  { key: 'achSevenLimit', name: '七日恒心', target: 7, count: streak, limit: 5 },
  { key: 'achPioneer', name: '先锋迎新官', target: 3, count: invites, limit: 5 },
  { key: 'achZero', name: '零号用户', target: 1, count: none, limit: 5 },
  { key: 'achWords', name: '笔下生花', target: 30, count: posts },
  { key: 'achFlower', name: '赠花成习', target: 10, count: flowers },
  { key: 'achLetterHeart', name: '将心比心', target: 3, count: none },
  { key: 'achMineHard', name: '静默排雷', target: 1, count: wins('mine', 'hard') },
  {
    key: 'achChessNightTop5',
    name: '棋落星海',
    target: 1,
    count: wins('chess', 'nightmare'),
    limit: 5,
  },
  { key: 'achMineHardTop3', name: '雷区行者', target: 1, count: wins('mine', 'hard'), limit: 3 },
];

function holders(world: World, key: string): number[] {
  return [...world.members.values()]
    .flatMap((member) => member.achieved[key] ?? [])
    .sort((a, b) => a - b);
}

/** The whole catalogue for one member. What was reached since the last look is noted and told. */
export function achievementsOf(world: World, member: Member) {
  return ALL.map(({ key, name, target, count, limit }) => {
    const now = Math.min(target, count(world, member));
    const full = limit !== undefined && holders(world, key).length >= limit;
    if (now >= target && !member.achieved[key] && !full) {
      member.achieved[key] = world.now();
      world.streams.push([member.uid], { type: 'achievement', achievement: { key, name } });
    }
    const all = holders(world, key);
    const unlockedAt = member.achieved[key] ?? 0;
    return {
      key,
      name,
      got: unlockedAt > 0,
      now,
      target,
      unlockedAt,
      ordinal: unlockedAt ? all.indexOf(unlockedAt) + 1 : 0,
      holders: all.length,
      on: member.achShow[key] ?? true,
      ...(limit === undefined ? {} : { limit, limitedLeft: Math.max(0, limit - all.length) }),
    };
  });
}
