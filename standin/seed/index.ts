import { achievementsOf } from '../achievements';
import { addChat, directChat, messageFrom, officialChat } from '../chats';
import { HOUR, MIN } from '../days';
import { named } from '../neighbours';
import { emptyPost } from '../posts';
import type { Chat, Member, Message } from '../records';
import { OFFICIAL, type World } from '../world';
import { DIRECTS, GROUPS, type Line } from './chats';
import { longTalk } from './long-talk';
import { seedMails } from './mails';
import { seedMembers } from './members';
import { OLDER } from './older-posts';
import { type PostSeed, RECENT } from './posts';
import { STICKERS } from './stickers';

const TEST_MEMBERS = ['林汐', '阿檀的猫'];

/** Fills the world with a small community, and names the members whose passwords may be shown. */
export function seedWorld(world: World): { name: string; code: string; pass: string }[] {
  world.topics = [
    '全部',
    '二创作品',
    '调音交流',
    '翻唱',
    '绘画',
    'MMD',
    '手工',
    '素材分享',
    '求助',
    '公告',
  ];
  seedMembers(world);
  for (const seed of [...OLDER.toReversed(), ...RECENT.toReversed()]) addPost(world, seed);
  for (const [i, sticker] of STICKERS.entries()) {
    const uid = [...world.members.keys()][i % 5] ?? OFFICIAL;
    world.stickers.push({
      id: world.nextId('s'),
      uid,
      status: 'approved',
      reports: [],
      ...sticker,
    });
  }
  seedChats(world);
  seedMails(world);
  for (const member of world.members.values()) {
    achievementsOf(world, member);
    for (const key of Object.keys(member.achieved)) member.achieved[key] = member.joined + HOUR;
  }
  return TEST_MEMBERS.map((name) => {
    const { code, pass } = named(world, name);
    return { name, code, pass };
  });
}

function addPost(world: World, seed: PostSeed): void {
  const { by, hours, likedBy = '', tippedBy = '', comments = [], ...given } = seed;
  const uidOf = (name: string) => named(world, name).uid;
  const names = (text: string) => text.split(' ').filter(Boolean);
  const ts = Math.round(world.now() - hours * HOUR);
  world.posts.unshift({
    ...emptyPost(world, uidOf(by)),
    ...structuredClone(given),
    ts,
    xpReviewed: true,
    likes: names(likedBy).map(uidOf),
    tips: names(tippedBy).map((name, i) => ({
      uid: uidOf(name),
      amount: 1 + (i % 2),
      clientId: '',
    })),
    comments: comments.map(([author, minutes, text, answers], i) => ({
      cid: '',
      uid: uidOf(author),
      ts: ts + minutes * MIN + i,
      text,
      images: [],
      replyTo: answers ? ts + (comments[answers - 1]?.[1] ?? 0) * MIN + answers - 1 : 0,
    })),
  });
}

function seedChats(world: World): void {
  for (const member of world.members.values()) {
    if (member.official) continue;
    const chat = officialChat(world, member);
    say(world, chat, 47, [
      ['sys', '这里是岚汐官方团队的会话'],
      ['岚汐官方团队', '你好，账号、举报、认证和合作问题都可以发到这里。'],
      ['岚汐官方团队', '反馈问题时附上链接或截图，我们会更快找到原因。'],
    ]);
    chat.readAt[member.uid] = world.now();
  }

  const long = directChat(world, named(world, '林汐'), named(world, '阿檀的猫'));
  for (const { by, words, ts } of longTalk(world.now() - 12 * HOUR)) {
    add(world, long, by, words, ts);
  }
  for (const { with: pair, hours, unread = 0, lines } of DIRECTS) {
    const [one, other] = pair.map((name) => named(world, name)) as [Member, Member];
    const chat = directChat(world, one, other);
    say(world, chat, hours, lines);
    chat.readAt[one.uid] = world.now();
    chat.readAt[other.uid] = readBefore(world, chat, unread);
  }
  for (const { hours, unread = 0, members, owner, lines, pinned, muted, ...given } of GROUPS) {
    const me = named(world, '林汐').uid;
    const uids = [owner, ...members.split(' ')].map((name) => named(world, name).uid);
    const chat = addChat(world, {
      ...given,
      type: 'group',
      owner: named(world, owner).uid,
      members: uids,
      pinnedBy: pinned ? [me] : [],
      mutedBy: muted ? [me] : [],
      requests: (given.requests ?? []).map(([by, note], i) => ({
        uid: named(world, by).uid,
        note,
        ts: world.now() - (i + 1) * HOUR,
      })),
    });
    say(world, chat, hours, lines);
    for (const uid of uids) chat.readAt[uid] = readBefore(world, chat, uid === me ? unread : 0);
  }
}

/** The lines in their order, four minutes apart, the last one as many hours ago. */
function say(world: World, chat: Chat, hours: number, lines: readonly Line[]): void {
  for (const [i, [by, words]] of lines.entries()) {
    const ts = world.now() - hours * HOUR - (lines.length - 1 - i) * 4 * MIN;
    add(world, chat, by, words, Math.round(ts));
  }
}

function add(world: World, chat: Chat, by: string, words: string, ts: number): void {
  const uid = by === 'sys' ? 'sys' : named(world, by).uid;
  const id = world.nextId('m');
  chat.messages.push(messageFrom(uid, { ...content(words), id, ts }));
}

function content(words: string): Partial<Message> {
  if (!words.startsWith('/media/')) return { text: words };
  if (words.startsWith('/media/a_')) return { audio: words, audioDuration: 6 };
  return words.startsWith('/media/s_') ? { sticker: words } : { image: words };
}

function readBefore(world: World, chat: Chat, unread: number): number {
  return unread ? (chat.messages.at(-1 - unread)?.ts ?? 0) : world.now();
}
