import { API } from '../../core/api';
import { flag, isRecord, number, record, text } from '../../core/base/read';
import { serverDayKey } from '../../core/base/time';
import { Store } from '../../core/document/store';
import { time } from '../../core/readers/read-fields';

/** What the server says about talking with her today. */
export interface ChatStatus {
  /** Whether the talks are open at all. */
  enabled: boolean;
  configured: boolean;
  /** The account is shut out for a while. */
  restricted: boolean;
  reason: string;
  until: number;
  eligible: boolean;
  usage: Usage | null;
  extra: Extra;
  /** The day of which the numbers speak. */
  day: string;
}

interface Usage {
  today: number;
  limit: number;
  remaining: number;
}

/** More words for coins, once a day. */
export interface Extra {
  purchasedToday: boolean;
  bonus: number;
  price: number;
  amount: number;
}

/** Words are counted by the server's days, which begin neither with the phone's own nor by its clock. */
export function talkDay(): string {
  return Store.get().me.serverDay || serverDayKey(Date.now());
}

/** An answer that is under way at midnight may still speak of the day before. */
export async function askStatus(): Promise<ChatStatus> {
  const day = talkDay();
  return { ...readStatus(await API.aiStatus()), day };
}

export function readStatus(value: unknown): ChatStatus {
  const sent = record(value);
  return {
    enabled: flag(sent.enabled),
    configured: flag(sent.configured),
    restricted: flag(sent.restricted),
    reason: text(sent.reason),
    until: time(sent.until),
    eligible: flag(sent.eligible),
    usage: readUsage(sent.usage),
    extra: readExtra(sent.extra),
    day: talkDay(),
  };
}

/** Replies to a message or a purchase bring only the numbers that they have changed. */
export function updateStatus(status: ChatStatus, reply: unknown): void {
  const { usage, extra } = record(reply);
  if (isRecord(usage)) status.usage = readUsage(usage);
  if (isRecord(extra)) status.extra = readExtra(extra);
}

function readUsage(value: unknown): Usage | null {
  if (!isRecord(value)) return null;
  const today = number(value.today);
  const limit = number(value.limit);
  return { today, limit, remaining: Math.max(0, number(value.remaining, limit - today)) };
}

function readExtra(value: unknown): Extra {
  const { purchasedToday, bonus, price, amount } = record(value);
  return {
    purchasedToday: flag(purchasedToday),
    bonus: number(bonus),
    price: Math.max(1, number(price) || 30),
    amount: Math.max(1, number(amount) || 15),
  };
}

/** How many messages are left today. */
export function chatRemaining(status: ChatStatus | null): number {
  return status?.usage?.remaining ?? 0;
}

export function isUsable(status: ChatStatus | null): boolean {
  return Boolean(status?.enabled && status.configured && status.eligible);
}

/** Without a server nobody is there to answer. */
export const NO_SERVER: ChatStatus = readStatus({ reason: '预览环境没有连接服务器' });
