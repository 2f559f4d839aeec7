import type { Standin } from '../standin/server';
import { lying } from './lying';
import { memberNamed } from './members';
import type { Phone } from './phone';

const HOUR = 3_600_000;

/** Everything that comes by itself while the app runs, by what then lies on top. A post is a page instead. */
export const NEWS: Readonly<Record<string, (phone: Phone, server: Standin) => Promise<void>>> = {
  async 您已被限制发帖(phone, server) {
    memberNamed(server, '林汐').postBlockUntil = server.world.now() + HOUR;
    await hearOfAccount(phone, server);
  },
  async 设备风控提醒(phone, server) {
    const now = server.world.now();
    memberNamed(server, '林汐').riskReview = { active: true, caseId: '7', mode: '', at: now };
    await hearOfAccount(phone, server);
  },
  async '发现新版本 v1.3.0'(phone, { world }) {
    world.release = { ...world.release, version: '1.3.0' };
    await phone.comeBack();
    await phone.catchesUp();
  },
  邀请没有成功: (phone) => copyElsewhere(phone, '一起来 qinv_Ab345678'),
  async post(phone, server) {
    const id = await server.as('阿檀的猫').post('退潮以后见');
    await copyElsewhere(phone, `https://quenlo.example/p/${id}`);
  },
};

export async function hearOfAccount(phone: Phone, server: Standin): Promise<void> {
  const answer = phone.page.waitForResponse(/\/api\/me$/);
  server.push('林汐', { type: 'meRefresh' });
  await answer;
  await phone.catchesUp();
}

/** In another app, from which the member then returns. */
async function copyElsewhere(phone: Phone, words: string): Promise<void> {
  await phone.shell.answer('readClipboard', words);
  await phone.leave();
  await phone.page.clock.runFor(1300);
  await phone.comeBack();
  await phone.catchesUp();
}

/** Reads what comes now and puts it away, until nothing more comes. */
export async function readNews(phone: Phone): Promise<string[]> {
  const shown: string[] = [];
  // The next look for a new version may be a minute away.
  for (let quiet = 0; quiet < 70; quiet += 5) {
    await phone.page.clock.runFor(5000);
    await phone.catchesUp();
    const top = (await lying(phone)).at(-1);
    const isQuiz = top === '挑战答题';
    // The quiz has come up for the invitation, and still asks what has become of it.
    if (!top || (isQuiz && !shown.includes('邀请没有成功'))) continue;
    if (!isQuiz) shown.push(top);
    await phone.shell.back();
    quiet = 0;
  }
  if (await phone.page.getByText('退潮以后见').isVisible()) shown.push('post');
  return shown.sort();
}
