import type { HutState } from '../state/record';

const KEPT = 30;

/** A line from the house in her mailbox. It is stored with the caller's next save. */
export function addMailNotice(hut: HutState, title: string, body: string): void {
  const ts = Date.now();
  hut.mailNotices = [{ id: `n${ts}`, title, body, ts, read: false }, ...hut.mailNotices].slice(
    0,
    KEPT,
  );
}

export const OVERFLOW = '仓库超出上限，多出来的食物已回收';
