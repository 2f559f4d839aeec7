import { API } from '../../core/api';
import { type Fields, listOf, record } from '../../core/read';
import { readUser } from '../../core/read-user';
import type { Deed } from '../../shell/deed';
import { type FlaggedMinor, readMinor } from './minors/records';
import { type Overview, readOverview } from './overview';
import { fetchAdmin } from './requests';

/** Where the server shows what operators have decided: nobody is punished twice for an answer that got lost. */
async function ask(path: string): Promise<Fields> {
  const reply = await fetchAdmin(path, { timeout: 35_000 });
  if (reply instanceof Error) throw reply;
  return reply;
}

export async function askForOverview(): Promise<Overview> {
  return readOverview(await ask('/api/admin/overview'));
}

export async function askForMinors(): Promise<{ forced: FlaggedMinor[]; appeals: Fields[] }> {
  const { users, appeals } = await ask('/api/admin/minor/list');
  const forced = listOf(users, readMinor).filter(({ minorForced }) => minorForced);
  return { forced, appeals: listOf(appeals, record) };
}

export const UNSURE = '不确定是否已经处置，请稍后再试';

/** About an account alone. Every penalty shows in what its profile says of it. */
export function sanctionOf(uid: string, what: string, send: () => Promise<Fields>): Deed<Fields> {
  return {
    name: `sanction ${uid}`,
    what,
    send,
    before: async () => (await askForStanding(uid)).mark,
    async look({ before }) {
      const { mark, applied } = await askForStanding(uid);
      return mark === before ? null : { applied };
    },
    unsure: UNSURE,
  };
}

async function askForStanding(uid: string): Promise<{ mark: string; applied: Fields }> {
  const user = readUser(await API.user(uid));
  if (!user) throw new Error('console: the account did not come');
  const { banned = false, muteUntil = 0, securityScore, photo = '', v = false } = user;
  const mark = [banned, muteUntil, securityScore, photo, v].join(' ');
  return { mark, applied: { banned, mutedUntil: muteUntil } };
}
