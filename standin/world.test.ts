import { expect, test } from 'vitest';
import { addMember } from './new-member';
import { postsFor } from './post-replies';
import { emptyPost } from './posts';
import { seedWorld } from './seed/index';
import { createStreams } from './streams';
import { emptyWorld, readsLikeTeam } from './world';

test('the community begins with more than a page of posts, and nothing from tomorrow', () => {
  const now = Date.UTC(2026, 1, 3, 2, 30);
  const world = emptyWorld(createStreams(), () => now);
  seedWorld(world);

  const times = [
    ...world.posts.flatMap((post) => [post.ts, ...post.comments.map((one) => one.ts)]),
    ...[...world.chats.values()].flatMap((chat) => chat.messages.map((one) => one.ts)),
    ...[...world.members.values()].flatMap((one) => one.mails.map((mail) => mail.ts)),
  ];
  expect(Math.max(...times)).toBeLessThanOrEqual(now);
  expect(world.posts.length).toBeGreaterThan(45);
  expect(world.posts.map((post) => post.ts)).toEqual(
    world.posts.map((post) => post.ts).toSorted((a, b) => b - a),
  );
});

test.each([
  ['岚汐官方\u200b团队', true],
  ['官 方 團 隊', true],
  ['岚汐\u3164安全中心', true],
  ['岚汐的海', false],
  ['官方认证吃货', false],
])('whether %j reads like the official team', (name, isAlike) => {
  expect(readsLikeTeam(name)).toBe(isAlike);
});

test.each([
  ['public', ['guest', 'stranger', 'follower', 'followed', 'friend']],
  ['followers', ['followed', 'friend']],
  ['friends', ['friend']],
] as const)('a post for "%s" is seen by %s', (visibility, seen) => {
  const world = emptyWorld(createStreams());
  const author = addMember(world, { name: 'author' });
  const reader = (name: string, follows: boolean, isFollowed: boolean) => {
    const member = addMember(world, { name, following: follows ? [author.uid] : [] });
    if (isFollowed) author.following.push(member.uid);
    return member;
  };
  const readers = [
    undefined,
    reader('stranger', false, false),
    reader('follower', true, false),
    reader('followed', false, true),
    reader('friend', true, true),
  ];
  world.posts.push({ ...emptyPost(world, author.uid), visibility });
  const reached = readers.filter((one) => postsFor(world, one).length);
  expect(reached.map((one) => one?.name ?? 'guest')).toEqual(seen);
});

test('what happens in one community happens in no other', () => {
  const records = () => {
    const world = emptyWorld(createStreams());
    seedWorld(world);
    const seen = new Set<object>();
    const visit = (value: unknown): void => {
      if (typeof value !== 'object' || value === null || seen.has(value)) return;
      seen.add(value);
      const inner = value instanceof Map ? value.values() : Object.values(value);
      for (const one of inner) visit(one);
    };
    visit([world.members, world.posts, world.chats, world.stickers, world.reports, world.radio]);
    return seen;
  };
  const others = records();
  expect([...records()].filter((record) => others.has(record))).toEqual([]);
});
