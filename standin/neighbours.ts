import { isRecord } from '../src/core/base/read';
import type { App } from './http';
import { memberByName, openSession, type World } from './world';

/** A member who acts without a phone: for tests, and for people who are alone with two windows. */
export interface Neighbour {
  readonly uid: string;
  /** Any request as this member. A refusal is thrown as an error with the server's text. */
  ask(method: 'GET' | 'POST', path: string, body?: object): Promise<unknown>;
  /** To a member, or into a group, by name. */
  say(to: string, words: string): Promise<void>;
  /** Gives the id of the new post. */
  post(words: string, more?: object): Promise<string>;
  comment(postId: string, words: string): Promise<void>;
  like(postId: string, on?: boolean): Promise<void>;
  follow(name: string, on?: boolean): Promise<void>;
}

export function neighbour(app: App, world: World, name: string): Neighbour {
  const { uid } = named(world, name);
  const token = openSession(world, uid);

  const ask: Neighbour['ask'] = async (method, path, body) => {
    const request = {
      method,
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
      ...(body ? { body: JSON.stringify(body) } : {}),
    };
    const reply = await app.request(path, request, {});
    const answer: unknown = await reply.json();
    if (!reply.ok) throw new Error(isRecord(answer) ? String(answer.error) : `${reply.status}`);
    return answer;
  };
  const field = (answer: unknown, key: string) => String(isRecord(answer) ? answer[key] : '');

  return {
    uid,
    ask,
    async say(to, words) {
      const group = [...world.chats.values()].find((chat) => chat.name === to);
      const id =
        group?.id ?? field(await ask('POST', '/api/dm', { uid: named(world, to).uid }), 'chatId');
      await ask('POST', `/api/chats/${id}/messages`, { text: words });
    },
    async post(words, more) {
      return field(await ask('POST', '/api/posts', { text: words, ...more }), 'id');
    },
    async comment(postId, words) {
      await ask('POST', `/api/posts/${postId}/comments`, { text: words });
    },
    async like(postId, on = true) {
      await ask('POST', `/api/posts/${postId}/like`, { on });
    },
    async follow(other, on = true) {
      await ask('POST', '/api/follow', { uid: named(world, other).uid, on });
    },
  };
}

export function named(world: World, name: string) {
  const member = memberByName(world, name);
  if (!member) throw new Error(`standin: nobody is called ${name}`);
  return member;
}
