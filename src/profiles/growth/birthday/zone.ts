import { API } from '../../../core/api';
import { type Fields, record, text } from '../../../core/base/read';
import { readBirthdayZone } from '../../../core/readers/read-birthday-zone';
import type { BirthdayZone } from '../../../core/records';
import { sameAccount } from '../../../core/server/connection';
import { toast, toastError } from '../../../shell/frame/toast';
import { countOnce } from '../../../shell/page/deed';
import { go } from '../../../shell/page/navigate';
import { once } from '../../../shell/page/once';
import { render } from '../../../shell/page/render';
import { ui } from '../../../shell/state/ui';
import { dropWords } from '../../../shell/words/words';

export function openBirthdayZone(): Promise<void> {
  go('birthdayZone');
  return loadBirthdayZone();
}

/** One at a time. What has come once stays, whatever becomes of the next answer. */
export async function loadBirthdayZone(): Promise<void> {
  const zone = ui.birthdayZone;
  if (zone.loading) return;
  Object.assign(zone, { loading: true, error: '' });
  render();
  try {
    if (!API.isRemote()) throw new Error('登录后才能使用生日专区');
    const reply = record(await API.req('/api/birthday-zone', { cache: 'no-store' }));
    if (reply.error) throw new Error(text(reply.error));
    zone.data = readBirthdayZone(reply);
  } catch (error) {
    zone.error = (error instanceof Error && error.message) || '网络连接失败，请稍后重试';
  }
  zone.loading = false;
  // Another account has a zone of its own.
  if (ui.birthdayZone === zone) render();
}

/** The zone tells whether the words have arrived. */
function post(
  path: string,
  body: { text: string; toUid?: string },
  isDone: (zone: BirthdayZone) => boolean,
): Promise<Fields> {
  return countOnce({
    name: `${path} ${body.toUid ?? ''}`,
    send: async () => record(await API.req(path, { method: 'POST', body })),
    async look() {
      await loadBirthdayZone();
      const { data, error } = ui.birthdayZone;
      if (error || !data) throw new Error(error);
      return isDone(data) ? {} : null;
    },
    unsure: '不确定是否已经送达，请稍后再试',
  });
}

/** Where the words of a wish wait. */
export const wishTo = (uid: string): string => `wish ${uid}`;

/** The words stay in their box until they have arrived. */
export const sendBirthdayWish = once(async (isMine, uid: string, words: string) => {
  if (!uid || !API.isRemote()) {
    toast(uid ? '登录后才能送出生日祝福' : '没有找到要祝福的人');
    return;
  }
  const reply = await post(
    '/api/birthday-zone/wish',
    { toUid: uid, text: words },
    ({ birthdays }) => birthdays.some((one) => one.uid === uid && one.wished),
  );
  if (!isMine()) return;
  if (reply.ok === false) {
    toast(text(reply.message) || '这条祝福没有送出去');
    // The member may have sent one from another phone.
    void loadBirthdayZone();
    return;
  }
  dropWords(wishTo(uid));
  // Meanwhile somebody else's wish may have been begun.
  if (ui.birthdayZone.openTo === uid) ui.birthdayZone.openTo = '';
  toast('祝福已送达 🎂');
  void loadBirthdayZone();
}, '祝福发送失败，请稍后重试');

/** True when the capsule has been sealed. */
export async function sealCapsule(words: string): Promise<boolean> {
  const isMine = sameAccount();
  try {
    const reply = await post(
      '/api/birthday/capsule',
      { text: words },
      (zone) => zone.capsule.saved,
    );
    if (!isMine()) return false;
    const refusal = text(reply.error);
    toast(refusal || '时间胶囊已封存，明年生日当天会提醒你回来打开');
    if (refusal) return false;
  } catch (error) {
    if (isMine()) toastError(error, '保存失败，请稍后重试');
    return false;
  }
  void loadBirthdayZone();
  return true;
}
