import type { HutState } from '../state/record';

/** Only so many of the newest notices are kept. */
export const NOTICES_KEPT = 30;

/** A line from the house in her mailbox. It is stored with the caller's next save. */
export function addMailNotice(hut: HutState, title: string, body: string): void {
  const ts = Date.now();
  const notice = { id: `n${ts}`, title, body, ts, read: false };
  hut.mailNotices = [notice, ...hut.mailNotices].slice(0, NOTICES_KEPT);
}

export const OVERFLOW = '仓库超出上限，多出来的食物已回收';
