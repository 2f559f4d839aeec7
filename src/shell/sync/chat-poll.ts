import { API } from '../../core/api';
import { G } from '../../core/base/app';
import { sameAccount } from '../../core/server/connection';
import { toast } from '../frame/toast';
import { renderQuietly } from '../page/render';
import { ui } from '../state/ui';
import { applyFollowers, fetchFollowers } from './followers';
import { fetchMails, remotePull } from './pull';
import { fetchChats, isNewChatList } from './pull-chats';

const EVERY = 8000;

let timer = 0;

/**
 * Keeps chats, mails and followers fresh while the event stream is silent, which on some phones it
 * always is.
 */
export function startChatPoll(): void {
  if (timer || !API.isRemote()) return;
  let ticks = 0;
  timer = window.setInterval(() => {
    if (document.hidden || ui.guest || !API.token) return;
    ticks++;
    void poll(fetchChats({ silent: true }), pollChats);
    if (ticks % 2) void poll(fetchMails({ silent: true }), pollMails);
    else void poll(fetchFollowers(), applyFollowers);
  }, EVERY);
}

async function poll(
  request: Promise<unknown>,
  apply: (reply: unknown) => void | Promise<void>,
): Promise<void> {
  const isMine = sameAccount();
  try {
    const reply = await request;
    // Nothing comes when the list was outdated on its arrival.
    if (isMine() && reply !== undefined) await apply(reply);
  } catch {
    // A failure is nobody's business: the next tick asks again.
  }
}

async function pollChats(list: unknown): Promise<void> {
  if (!isNewChatList(list)) return;
  await remotePull({ light: true, chats: list });
  renderQuietly();
}

function pollMails(sent: unknown): void {
  const news = G.applyMails?.(sent);
  if (!news) return;
  const notice = `你有 ${news} 封新的站内邮件`;
  G.nativeNotify?.('岚汐 · 站内邮箱', notice);
  if (!document.hidden) toast(notice);
}
