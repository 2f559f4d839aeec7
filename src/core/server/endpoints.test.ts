/*
 * Runs the endpoints against a real HTTP server on this machine. The server notes the latest
 * request in `asked` and replies with what `answer` holds at that moment. Each test calls
 * endpoints and then looks at the request, the result or the token. `answer` and `connection` are
 * shared and not reset, so the order of the steps matters.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { connection } from './connection';
import { endpoints } from './endpoints';

vi.stubGlobal('navigator', { onLine: true });

let server: Server;
let asked: { what: string; body: unknown };
let answer = { status: 200, body: {} };

beforeAll(async () => {
  server = createServer(async (request, response) => {
    let body = '';
    for await (const piece of request) body += piece;
    // Without a body the empty string itself is noted, as `JSON.parse` would throw on it.
    asked = { what: `${request.method} ${request.url}`, body: body && JSON.parse(body) };
    response.statusCode = answer.status;
    response.end(JSON.stringify(answer.body));
  });
  // Port 0 lets the system choose a free port, which can be read only once the server listens.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  connection.mode = 'remote';
  connection.base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  // Connections kept alive could otherwise hold the server open.
  server.closeAllConnections();
  server.close();
});

test('requests say what the server expects', async () => {
  const { login, posts, comment, sendMessage, following, user, deletePost, chats } = endpoints;
  const images = ['a', 'b', 'c', 'd'];
  // `🌸` takes two code units, so `slice(1)` leaves half a character, on which plain
  // `encodeURIComponent` would throw.
  const rows: [request: () => Promise<unknown>, what: string, body: unknown][] = [
    [() => login('382104', 'x'), 'POST /api/login', { code: '382104', pass: 'x' }],
    [
      () => login('檀3', 'x', true),
      'POST /api/login',
      { name: '檀3', pass: 'x', cancelDelete: true },
    ],
    [() => posts(), 'GET /api/posts', ''],
    [() => posts({ before: 0, limit: 30, mine: true }), 'GET /api/posts?limit=30&mine=1', ''],
    [() => posts({ uid: 'u&1', before: 9 }), 'GET /api/posts?before=9&uid=u%261', ''],
    [
      () => comment('p1', '好听', 'c1', '17', 'a', images),
      'POST /api/posts/p1/comments',
      { text: '好听', cid: 'c1', replyTo: 17, image: 'a', images: ['a', 'b', 'c'] },
    ],
    [
      () => sendMessage('d/1', '', { text: '早', clientId: 'm1' }),
      'POST /api/chats/d%2F1/messages',
      { text: '早', clientId: 'm1' },
    ],
    [() => following(), 'GET /api/following', ''],
    [() => user('🌸'.slice(1)), 'GET /api/user?uid=', ''],
    [() => deletePost('p1'), 'POST /api/posts/p1/delete', ''],
    [() => chats(true, { silent: true }), 'GET /api/chats?lite=1', ''],
  ];
  for (const [request, what, body] of rows) {
    await request();
    expect(asked).toEqual({ what, body });
  }
});

test('only what nobody waits for may fail unseen', async () => {
  answer = { status: 500, body: { error: '' } };
  expect(await endpoints.mailRead()).toBe(null);
  expect(asked.body).toEqual({ id: 'all' });
  await expect(endpoints.likePost('p1')).rejects.toThrow('服务器繁忙，请稍后重试');
});

test('the token is that of the last sign-in or new password', async () => {
  const token = async (request: Promise<unknown>) => {
    await request.catch(() => null);
    return connection.token;
  };
  answer = { status: 200, body: { token: 'one' } };
  expect(await token(endpoints.login('阿檀', 'x'))).toBe('one');
  // The call rejects, so the token "two" in the refusal is not taken.
  answer = { status: 403, body: { token: 'two' } };
  expect(await token(endpoints.changePass('x', 'y'))).toBe('one');
  answer = { status: 200, body: {} };
  expect(await token(endpoints.changePass('x', 'y'))).toBe('one');
  // A registration starts a session even when its reply brings no token, while a password change
  // without one keeps the old.
  expect(await token(endpoints.register('阿檀', 0, 'x'))).toBe('');
});
