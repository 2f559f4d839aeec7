import { ACHIEVEMENTS, QUALITY_LABEL } from '../src/core/rules/achievement-catalogue';
import { friendsOf, levelOf, postCount, signedPosts, streakOf } from './growth';
import type { Member } from './records';
import type { World } from './world';

const one = () => 1;
const posts = (world: World, member: Member) => postCount(world, member);
const friends = (world: World, member: Member) => friendsOf(world, member).length;
const streak = (world: World, member: Member) =>
  Math.max(member.streakBest, streakOf(world, member));
const likes = (world: World, member: Member) =>
  signedPosts(world, member).reduce((sum, post) => sum + post.likes.length, 0);
const comments = (world: World, member: Member) =>
  world.posts.reduce(
    (sum, post) => sum + post.comments.filter((comment) => comment.uid === member.uid).length,
    0,
  );
const nights = (world: World, member: Member) =>
  signedPosts(world, member).filter((post) => (new Date(post.ts).getUTCHours() + 8) % 24 < 5)
    .length;
const flowers = (_: World, member: Member) =>
  member.flowerLog.reduce((sum, { delta }) => sum + Math.max(0, -delta), 0);
const invites = (world: World, member: Member) =>
  [...world.members.values()].filter(
    (other) => other.invitedBy?.uid === member.uid && other.invitedBy.status === 'approved',
  ).length;
const wins = (game: string, difficulty: string) => (_: World, member: Member) =>
  member.games.filter(
    (record) => record.game === game && record.difficulty === difficulty && record.result === 'win',
  ).length;

/** How far members have come; everything else stands in the catalogue. */
const COUNTS: Readonly<Record<string, (world: World, member: Member) => number>> = {
  achFirst: one,
  achSocial: friends,
  achCreator: posts,
  achFame: likes,
  achStay: streak,
  achComment: comments,
  achStar: likes,
  achStreak: streak,
  achVeteran: (world, member) => levelOf(world, member).lv,
  achNight: nights,
  achSevenLimit: streak,
  achPioneer: invites,
  achWords: posts,
  achFlower: flowers,
  achMineHard: wins('mine', 'hard'),
  achChessNightTop5: wins('chess', 'nightmare'),
  achMineHardTop3: wins('mine', 'hard'),
};

function holders(world: World, key: string): number[] {
  return [...world.members.values()]
    .flatMap((member) => member.achieved[key] ?? [])
    .sort((a, b) => a - b);
}

/** The whole catalogue for one member. What was reached since the last look is noted and told. */
export function achievementsOf(world: World, member: Member) {
  return ACHIEVEMENTS.map(({ kind: _, limited: limit, ...entry }) => {
    const { key, name, target } = entry;
    const now = Math.min(target, COUNTS[key]?.(world, member) ?? 0);
    const full = limit !== undefined && holders(world, key).length >= limit;
    if (now >= target && !member.achieved[key] && !full) {
      member.achieved[key] = world.now();
      world.streams.push([member.uid], { type: 'achievement', achievement: { key, name } });
    }
    const all = holders(world, key);
    const unlockedAt = member.achieved[key] ?? 0;
    return {
      ...entry,
      hidden: entry.hidden ?? false,
      qualityLabel: QUALITY_LABEL[entry.quality],
      limited: limit !== undefined,
      got: unlockedAt > 0,
      now,
      unlockedAt,
      ordinal: unlockedAt ? all.indexOf(unlockedAt) + 1 : 0,
      holders: all.length,
      on: member.achShow[key] ?? true,
      ...(limit === undefined ? {} : { limit, limitedLeft: Math.max(0, limit - all.length) }),
    };
  });
}
