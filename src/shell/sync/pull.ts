import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { record, texts } from '../../core/base/read';
import type { NewestPosts } from '../../core/document/merge-posts';
import { Store } from '../../core/document/store';
import { topics } from '../../core/rules/vocabulary';
import { sameAccount } from '../../core/server/connection';
import { askBetween } from '../../core/server/event-stream';
import type { ReqOptions } from '../../core/server/request';
import { forgetFailures, LISTS, watchList } from '../page/failed-lists';
import { render } from '../page/render';
import { addLoader } from '../page/source';
import { ui } from '../state/ui';
import { applyFollowers, fetchFollowers } from './followers';
import { fetchNewest, takeNewest } from './newest-posts';
import { applyChats, fetchChats } from './pull-chats';

export interface PullOptions {
  /** Chats only, for the poll: posts and mails have rhythms of their own. */
  light?: boolean;
  /** False leaves them to the poll, which tells of new ones. */
  mails?: boolean;
  /** The server's list of chats, when it is here already. */
  chats?: unknown;
  /** Nothing is taken over before this has come, and nothing at all when it fails. */
  after?: Promise<unknown>;
}

/**
 * Brings chats, posts and mails in line with the server. All are asked for at once, and each list shows as
 * soon as it is here. A request that fails leaves what is stored.
 */
export async function remotePull({
  light = false,
  mails = !light,
  chats,
  after,
}: PullOptions = {}): Promise<void> {
  const isMine = sameAccount();
  const take = async <T>(reply: T, apply: (arrived: Awaited<T>) => void): Promise<void> => {
    const arrived = await reply;
    await after;
    // The lists of an account that has signed out meanwhile must not meet the next one.
    if (isMine()) apply(arrived);
  };
  void pullTopics();
  await Promise.all([
    light || take(unlessItFails(watchList('posts', fetchNewest())), applyPosts),
    mails && take(unlessItFails(fetchMails()), announceMails),
    light || take(unlessItFails(fetchFollowers()), (sent) => sent && applyFollowers(sent)),
    take(chats ?? unlessItFails(watchList('chats', fetchChats({ silent: light }))), applyChats),
  ]);
}

function unlessItFails<T>(request: Promise<T>): Promise<T | undefined> {
  return request.catch(() => undefined);
}

function applyPosts(newest: NewestPosts | null | undefined): void {
  if (!newest) return;
  takeNewest(newest, 'first');
  ui.postsLoadingMore = false;
  G.notePostsPulled?.(Store.get().posts);
}

/** The server's list of mails; nothing when it is outdated. */
export function fetchMails(options?: ReqOptions): Promise<unknown> {
  return askBetween(['mail'], () => API.mails(options));
}

function announceMails(sent: unknown): void {
  const news = G.applyMails?.(sent);
  if (news) G.nativeNotify?.('岚汐安全中心', `你有 ${news} 封新的站内邮件`);
}

const TOPICS_EVERY = 300_000;

let topicsAt = 0;

async function pullTopics(): Promise<void> {
  if (Date.now() - topicsAt > TOPICS_EVERY) await refreshTopics();
}

export async function refreshTopics(): Promise<void> {
  topicsAt = Date.now();
  const reply = record(await unlessItFails(API.topics()));
  const sent = texts(reply.topics);
  if (!sent.length) return;
  ui.topics = sent;
  if (!topics().includes(ui.topic)) ui.topic = '全部';
}

addLoader(LISTS, () => {
  forgetFailures();
  render();
  void remotePull();
});
