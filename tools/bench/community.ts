import { addChat } from '../../standin/chats';
import { MIN } from '../../standin/days';
import { postsFor } from '../../standin/post-replies';
import type { Standin } from '../../standin/server';
import { memberByName } from '../../standin/world';

export const MEMBER = '林汐';

/** What a member has to do with after a busy year. */
export const POSTS = 300;
export const COMMENTS = 500;
export const CHATS = 200;
export const MESSAGES = 300;

/** Lets the stand-in's few members have written all this. Gives the post with the many comments. */
export function fillCommunity({ world }: Standin): string {
  const now = world.now();
  const me = memberByName(world, MEMBER);
  if (!me) throw new Error(`bench: nobody is called ${MEMBER}`);

  const comments = world.posts.flatMap((post) => post.comments);
  world.posts = repeat(postsFor(world, me), POSTS, (post, i) => {
    return { ...post, id: world.nextId('p'), clientId: '', ts: now - i * MIN };
  });
  const talkedAbout = { ...world.posts[POSTS - 1], comments: [] } as (typeof world.posts)[number];
  talkedAbout.comments = repeat(comments, COMMENTS, (comment, i) => {
    return { ...comment, replyTo: 0, ts: now - COMMENTS + i };
  });
  world.posts[POSTS - 1] = talkedAbout;

  const said = [...world.chats.values()].flatMap((chat) => chat.messages);
  const members = [...world.members.keys()];
  for (let i = world.chats.size; i < CHATS; i++) {
    const chat = addChat(world, { type: 'group', name: `听歌小组 ${i}`, members, owner: me.uid });
    chat.messages = repeat(said, MESSAGES, (message, at) => {
      return { ...message, id: world.nextId('m'), ts: now - (MESSAGES - at + i) * MIN };
    });
    chat.readAt[me.uid] = now;
  }
  return talkedAbout.id;
}

function repeat<T>(few: readonly T[], count: number, copy: (one: T, index: number) => T): T[] {
  return Array.from({ length: count }, (_, i) => copy(few[i % few.length] as T, i));
}
