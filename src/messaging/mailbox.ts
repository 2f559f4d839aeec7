import { API } from '../core/api';
import { Store } from '../core/document/store';
import { sameAccount } from '../core/server/connection';
import { toast, toastError } from '../shell/frame/toast';
import { go } from '../shell/page/navigate';
import { render } from '../shell/page/render';
import { source } from '../shell/page/source';
import { ui } from '../shell/state/ui';
import { fetchPost } from '../shell/sync/fetch-post';
import { applyMails } from './apply-mails';
import { findMail, mailList, mailName, markRead } from './mail-record';

/** The server's mails. Whoever looks into the mailbox has seen everything in it. */
export const mailbox = source({
  name: 'mails',
  async fetch() {
    const isMine = sameAccount();
    const reply = await API.mails();
    if (!Array.isArray(reply)) throw new Error();
    if (isMine()) {
      applyMails(reply);
      markSeen();
    }
    return true;
  },
  paint: render,
});

export function openMailbox(): void {
  go('mail');
  if (API.isRemote()) {
    void mailbox.load();
  } else {
    markSeen();
    render();
  }
}

function markSeen(): void {
  if (mailList().some((mail) => !mail.read)) markAllRead();
}

export function readAllMails(): void {
  markAllRead();
  render();
  toast('已全部标为已读');
}

function markAllRead(): void {
  if (!API.isRemote()) {
    Store.readAllMail();
    return;
  }
  markRead(mailList().filter((mail) => !mail.read));
  ui.mailUnreadSeen = 0;
  void API.mailRead();
}

export function openMail(name: string | null): void {
  const mail = findMail(name);
  if (!mail) return;
  if (API.isRemote()) {
    markRead([mail]);
    // Without an id the server would take it for all of them.
    if (mail.id) void API.mailRead(mail.id);
  } else {
    Store.readMail(mail.id);
  }
  ui.mailOpenId = mailName(mail);
  go('mailDetail');
}

/** Mails tell of answers also to posts that the feed has left behind. */
export async function openMailPost(postId: string | null): Promise<void> {
  const isMine = sameAccount();
  const { mailOpenId } = ui;
  const hasGoneOn = () => !isMine() || ui.view !== 'mailDetail' || ui.mailOpenId !== mailOpenId;
  try {
    const isThere = postId && (Store.findPost(postId) || (await fetchPost(postId)));
    if (hasGoneOn()) return;
    if (isThere) go('postDetail', { postId });
    else toast('帖子不存在或已被删除');
  } catch (error) {
    if (!hasGoneOn()) toastError(error, '加载帖子失败，请稍后重试');
  }
}
