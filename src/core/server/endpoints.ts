/*
 * Turns each operation of the app into a request to the server, with its path, body and waiting
 * time. Reads go straight to `req`, writes through `post`, and values inside a path are escaped by
 * `at`. Most replies are handed on unread. Sign-in, registration and a new password take the token
 * out first, `accepted` turns a refusal inside a good reply into a rejection, and `quietly` turns
 * a failure into null. Questions for the account wait for running changes and are shared by
 * callers who ask at the same time.
 */
import { VERSION } from '../base/identity';
import { number, record, text } from '../base/read';
import { ADMIN_USER } from '../base/settings';
import type { Post } from '../records';
import { askAfterChanges } from './account-changes';
import { connection, renewToken } from './connection';
import { uriText } from './http';
import { type ReqOptions, req } from './request';
import { keepToken, startSession } from './session';

/**
 * The server's interface, one line an endpoint. Every reply is `unknown`: it passes a reader of
 * `read-*.ts` where it arrives.
 */
export const endpoints = {
  // Unlike `login`, which starts its session whatever happened meanwhile, this one gives way to a
  // token that changed while it waited.
  async register(name: string, avatar: number, pass: string): Promise<unknown> {
    const before = connection.token;
    const account = await post('/api/register', { name, avatar, pass });
    // Whoever has signed in meanwhile stays where they are.
    if (connection.token === before) startSession(text(record(account).token));
    return account;
  },
  /** The account is a number or a name. `cancelDelete` takes back a requested deletion. */
  async login(account: string, pass: string, cancelDelete = false): Promise<unknown> {
    // Digits alone go as `code`, all else as `name`: "382104" gives { code: '382104' }, "檀3" gives
    // { name: '檀3' }. A name made only of digits would therefore be sent as a number.
    const who = /^\d+$/.test(account) ? { code: account } : { name: account };
    // Spreading `false` adds nothing, so an ordinary sign-in carries no `cancelDelete` field at
    // all.
    const body = { ...who, pass, ...(cancelDelete && { cancelDelete }) };
    const reply = await post('/api/login', body, { timeout: 25_000 });
    startSession(text(record(reply).token));
    return reply;
  },
  // The request is handed to `renewToken` while still on its way, so that `isRenewed` can wait for
  // it. Waiting here means the new token is in place before the caller goes on. `renewToken`
  // swallows a failure, and returning `answer` brings it back to the caller.
  async changePass(oldPass: string, newPass: string): Promise<unknown> {
    const answer = post('/api/me/password', { oldPass, newPass });
    await renewToken(
      answer.then((reply) => text(record(reply).token)),
      keepToken,
    );
    return answer;
  },
  // `??=` hands a question already being put to whoever else asks in the same moment.
  me: () => (account ??= askAccount()),
  saveSecurityEmail: (email: string) => accepted(post('/api/me/security-email', { email })),
  profile: (patch: object = {}) => accepted(post('/api/profile', patch)),
  checkin: () => post('/api/checkin', {}),
  appeal: (account: string, pass: string, text: string) =>
    post('/api/appeal', { account, pass, text }),
  deleteRequest: (text: string) => post('/api/account/delete-request', { text }),
  // The time makes each address a new one, so a cached reply cannot pass for the current version.
  version: () => req(at`/api/version?v=${VERSION}&_=${Date.now()}`, { timeout: 12_000 }),

  securityStats: () => req('/api/security/stats', { timeout: 12_000 }),
  securityAppeal: () => req('/api/security/appeal'),
  securityAppealSubmit: (data: object = {}) => accepted(post('/api/security/appeal', data)),
  // An empty `vType` counts as missing too and is sent as "blue".
  verify: (reason: string, link: string, vType?: string, vSub?: string, code?: string) =>
    post('/api/verify', {
      reason,
      link,
      vType: vType || 'blue',
      vSub: vSub || '',
      code: code || '',
    }),
  revokeVerify: () => post('/api/verify/revoke', {}),

  user: (uid: string) => req(at`/api/user?uid=${uid}`),
  lookup: (q: string) => req(at`/api/lookup?q=${q}`),
  addFriend: (uid: string) => post('/api/friends', { uid }),
  follow: (uid: string, on: boolean) => post('/api/follow', { uid, on }),
  unfollow: (uid: string) => post('/api/follow', { uid, on: false }),
  following: (uid?: string) =>
    req(uid ? at`/api/following?uid=${uid}` : '/api/following', { timeout: 7000 }),
  followers: () => req('/api/followers', { timeout: 7000 }),
  dismissFollowNotice: (uid: string) => post('/api/follow-notices/dismiss', { uid }),
  block: (uid: string, on: boolean) => post('/api/block', { uid, on }),
  openDm: (uid: string) => post('/api/dm', { uid }),

  chats: (lite = false, options?: ReqOptions) =>
    req(lite ? '/api/chats?lite=1' : '/api/chats', options),
  messages: (chatId: string) => req(at`/api/chats/${chatId}/messages`),
  // `extra` is spread last, so a `text` inside it replaces the argument: '' with { text: '早' }
  // sends "早".
  sendMessage: (chatId: string, text: string, extra?: object) =>
    post(at`/api/chats/${chatId}/messages`, { text, ...extra }, { timeout: 20_000, retry: 2 }),
  markRead: (chatId: string) => post(at`/api/chats/${chatId}/read`, undefined, { silent: true }),
  setNotice: (chatId: string, notice: string) => post(at`/api/chats/${chatId}/notice`, { notice }),
  recall: (chatId: string, ts: number) => post(at`/api/chats/${chatId}/recall`, { ts }),
  deleteChat: (chatId: string) => post(at`/api/chats/${chatId}/delete`, {}),
  createGroup: (name: string, members: readonly string[] = []) =>
    post('/api/chats/group', { name, members }),
  joinGroup: (groupId: string, note: string) => post('/api/groups/join', { id: groupId, note }),
  groupRequests: (groupId: string) => req(at`/api/groups/${groupId}/requests`),
  reviewGroup: (groupId: string, uid: string, approve: boolean) =>
    post(at`/api/groups/${groupId}/review`, { uid, approve }),
  inviteGroup: (groupId: string, uids: readonly string[] = []) =>
    post(at`/api/groups/${groupId}/invite`, { uids }),
  dissolveGroup: (groupId: string) => post(at`/api/groups/${groupId}/dissolve`, {}),
  leaveGroup: (groupId: string) => post(at`/api/groups/${groupId}/leave`, {}),

  mails: (options?: ReqOptions) => req('/api/mails', options),
  /** Without an id every mail counts as read. */
  mailRead: (id?: string) => quietly(post('/api/mails/read', { id: id || 'all' })),
  mailClaim: (id: string) => post('/api/mails/claim', { id }),

  stickers: () => req('/api/stickers'),
  addSticker: (url: string, name: string, animated: boolean) =>
    post('/api/stickers', { url, name, animated }),
  reportSticker: (id: string, reason?: string) =>
    post('/api/stickers/report', { id, reason: reason || '不适宜' }),

  posts: (options: PostsOptions = {}) => req(`/api/posts${postsQuery(options)}`, options),
  postsSeen: () => quietly(req('/api/posts?seen=1')),
  publishPost: (draft: Partial<Post>) => post('/api/posts', publishBody(draft)),
  /** Rejects like the others: a heart that the server refused must not stay red. */
  likePost: (id: string, on = true) => post(at`/api/posts/${id}/like`, { on }),
  postLikes: (id: string) => req(at`/api/posts/${id}/likes`),
  postLikesSeen: (id: string) => quietly(post(at`/api/posts/${id}/likes-seen`, {})),
  deletePost: (id: string) => post(at`/api/posts/${id}/delete`),
  // Missing texts are sent as empty strings. A `replyTo` of "17" goes out as the number 17, and of
  // four images only the first three are sent.
  comment: (
    postId: string,
    text?: string,
    cid?: string,
    replyTo?: number | string | null,
    image?: string,
    images: readonly string[] = [],
  ) =>
    post(at`/api/posts/${postId}/comments`, {
      text: text || '',
      cid: cid || '',
      replyTo: number(replyTo),
      image: image || '',
      images: images.slice(0, 3),
    }),
  /** Comments are known by their time. */
  deleteComment: (postId: string, ts: number) => post(at`/api/posts/${postId}/comments/${ts}`),
  topics: () => req('/api/topics'),

  flowers: () => req('/api/flowers'),
  claimFlower: (task: string) => post('/api/flowers/claim', { task }),
  tipFlower: (postId: string, amount: number, clientId: string) =>
    post('/api/flowers/tip', { postId, amount, clientId }),
  giftFlower: (toUid: string, amount: number, clientId: string) =>
    post('/api/flowers/gift', { toUid, amount, clientId }),

  aiStatus: () => req('/api/ai/status', { timeout: 12_000 }),
  aiHistory: () => req('/api/ai/history', { timeout: 15_000 }),
  aiChat: (message: string, ctx: object = {}, image = '', search = true) =>
    post('/api/ai/chat', { message, ctx, image, search }, { timeout: 90_000 }),
  aiProactive: (ctx: object = {}) => post('/api/ai/proactive', { ctx }, { timeout: 60_000 }),
  aiBuyExtra: () => post('/api/ai/buy-extra', {}, { timeout: 15_000 }),
  zhiriState: () => req('/api/zhiri/state', { silent: true }),
  zhiriSave: (state: unknown) =>
    post('/api/zhiri/state', { state }, { silent: true, timeout: 15_000 }),

  chessAi: (moves: readonly unknown[] = [], level = 'hard', long = false) => {
    // `long` outweighs the level: a long request at "nightmare" gets 32_000, not 19_000. Without
    // it "hard" gets 14_000.
    const timeout = long ? 32_000 : level === 'nightmare' ? 19_000 : 14_000;
    return post('/api/chess/ai', { moves, level, long }, { silent: true, timeout });
  },
  chessTrace: (tag: string, events: readonly object[]) =>
    post('/api/chess/trace', { tag, ver: VERSION, events }, { silent: true, timeout: 8_000 }),
  gameRecord: (
    game: string,
    difficulty: string,
    result: string,
    extra: { durationSec?: number; ver?: string } = {},
  ) => {
    const { durationSec = 0, ver = '' } = extra;
    const body = { game, difficulty, result, durationSec, ver };
    return post('/api/game/record', body, { silent: true });
  },

  invite: () => req('/api/invite'),
  inviteSubmit: (code: string) => post('/api/invite/submit', { code }),
  report: (
    kind: string,
    targetId: string,
    reason: string,
    target: string,
    content: string,
    targetUid = '',
    detail = '',
  ) => post('/api/reports', { kind, targetId, reason, target, content, targetUid, detail }),
  // Shares its path with `feedback`; the body tells them apart, an amount here and a text there.
  thanks: (amount = 0) => quietly(post('/api/support', { amount })),
  feedback: (text: string) => post('/api/support', { text }),

  adminAction: (pass: string, payload: object) =>
    post('/api/admin/action', payload, { headers: adminHeaders(pass) }),
};

/** The operator's password goes with each request and is kept nowhere. */
export function adminHeaders(pass: string): Readonly<Record<string, string>> {
  return { 'x-admin-user': ADMIN_USER, 'x-admin-pass': pass };
}

/** Which posts; the same record also sets how they are asked for. */
export interface PostsOptions extends ReqOptions {
  /** Only posts that are older than this time. */
  before?: number;
  /**
   * Zero or less leaves it out of the query.
   */
  limit?: number;
  /**
   * Sent as 1 or not at all, so false asks the same as leaving it out.
   */
  mine?: boolean;
  uid?: string;
}

/**
 * Names only the filters that are set: { before: 0, limit: 30, mine: true } gives
 * "?limit=30&mine=1", and no filter gives an empty string without the question mark. The uid is
 * free text and needs escaping: "u&1" becomes "u%261".
 */
function postsQuery({ before = 0, limit = 0, mine, uid }: PostsOptions): string {
  const fields: string[] = [];
  if (before > 0) fields.push(`before=${before}`);
  if (limit > 0) fields.push(`limit=${limit}`);
  if (mine) fields.push('mine=1');
  if (uid) fields.push(at`uid=${uid}`);
  return fields.length ? `?${fields.join('&')}` : '';
}

/** Being asked for in this moment. Several parts of a start want it at once; one request serves them. */
let account: Promise<unknown> | undefined;

function askAccount(): Promise<unknown> {
  // The microtask runs after `me` has stored the promise; clearing it at once would come too
  // early, and the first answer would be served forever. A call made later asks anew even while
  // the first is still under way, so it cannot get an answer from before its own change.
  queueMicrotask(() => {
    account = undefined;
  });
  // Passed as a function because `askAfterChanges` may need to send the request several times.
  return askAfterChanges(() => req('/api/me'));
}

/**
 * Copies named fields only, so whatever else a draft holds stays on the device. A draft without a
 * visibility is published as "public". `text`, `tags`, `media` and `anon` have no fallback and go
 * as they are.
 */
function publishBody(draft: Partial<Post>): object {
  return {
    text: draft.text,
    html: draft.html || '',
    clientId: draft.clientId || '',
    tags: draft.tags,
    media: draft.media,
    live: draft.live || [],
    anon: draft.anon,
    visibility: draft.visibility || 'public',
    video: draft.video || '',
    videoDuration: draft.videoDuration || 0,
    videoWidth: draft.videoWidth || 0,
    videoHeight: draft.videoHeight || 0,
    audio: draft.audio || '',
    audioDuration: draft.audioDuration || 0,
    audioTitle: draft.audioTitle || '',
  };
}

/**
 * The options are spread first, so they cannot replace the method or the body.
 */
function post(path: string, body?: unknown, options?: ReqOptions): Promise<unknown> {
  return req(path, { ...options, method: 'POST', body });
}

/** A path whose values cannot leave their place. */
function at(parts: TemplateStringsArray, ...values: (string | number)[]): string {
  // `String.raw` puts the escaped values between the fixed pieces. A chat id "d/1" becomes "d%2F1"
  // and stays one segment; unescaped, its slash would lead to another path.
  return String.raw({ raw: parts }, ...values.map(uriText));
}

/** Some refusals come as a good reply that says why. */
async function accepted(request: Promise<unknown>): Promise<unknown> {
  // A request that fails outright rejects here with its own error; the check below concerns
  // replies that arrived.
  const reply = await request;
  const refusal = text(record(reply).error);
  if (refusal) throw new Error(refusal);
  return reply;
}

/** For what the member does not wait for: null when it failed. */
function quietly(request: Promise<unknown>): Promise<unknown> {
  // Catches rejections only: a good reply with an `error` field passes through as it is.
  return request.catch(() => null);
}
