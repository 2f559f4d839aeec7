import { API } from '../../core/api';
import { text } from '../../core/base/read';
import { steadyNow } from '../../core/base/steady-clock';
import { sameAccount } from '../../core/server/connection';
import { TOO_MANY, wait } from '../../core/server/http';
import { refusalOf } from '../../core/server/request';
import { toast } from '../../shell/frame/toast';

/** The quiz shows by itself what it waits for, so the busy bar stays away. */
export function apiGet(path: string): Promise<unknown> {
  return API.req(path, { timeout: 12_000, silent: true });
}

const PAUSES = [1500, 3000, 6000, 12_000];

/** Whole classes play behind one address. A failed answer ends the run, which is not theirs to pay for. */
export async function apiPost(path: string, body: object = {}): Promise<unknown> {
  const isMine = sameAccount();
  const send = () =>
    API.req(path, { method: 'POST', body, timeout: 18_000, retry: 2, silent: true });
  for (const pause of PAUSES) {
    try {
      return await send();
    } catch (error) {
      if (refusalOf(error).status !== TOO_MANY) throw error;
      await wait(pause);
      if (!isMine()) throw error;
    }
  }
  return send();
}

/** So long an answer that was given in time may be on its way (ms). */
const LONGEST_WAY = 60_000;

/**
 * Without a network all tries fail within two seconds, and with them the run. What was answered in a tunnel or a
 * lift arrives behind it.
 */
export async function sendAnswer(body: object, isWanted: () => boolean): Promise<unknown> {
  const given = steadyNow();
  for (let tries = 0; ; tries++) {
    try {
      return await apiPost('/api/quiz/answer', body);
    } catch (error) {
      const isUnderWay = navigator.onLine === false && !refusalOf(error).status;
      if (!isUnderWay || !isWanted() || steadyNow() - given > LONGEST_WAY) throw error;
      if (!tries) toast('没有网络，恢复后会自动送出答案');
      await wait(1000);
    }
  }
}

const SIGN_IN = /登录|token|session/i;
const NETWORK = /failed to fetch|network|load failed|timeout|timed out|abort/i;
const READABLE = /^[\u4E00-\u9FA5].{0,47}$/s;

/** Why it failed, in words for members. */
export function errText(error?: unknown): string {
  if (!error) return '操作失败，请稍后再试';
  const { status, data } = refusalOf(error);
  const words = (error instanceof Error && error.message) || text(data.error);
  if (status === 401 || SIGN_IN.test(words)) return '登录状态已失效，请重新登录';
  if (NETWORK.test(words)) return '网络不稳定，请稍后重试';
  return READABLE.test(words) ? words : '服务暂时不可用，请稍后再试';
}
