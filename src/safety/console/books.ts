import { API } from '../../core/api';
import { type Fields, listOf, parseJson, record } from '../../core/base/read';
import { DAY, HOUR } from '../../core/base/time';
import { readUser } from '../../core/readers/read-user';
import type { User } from '../../core/records';
import { type Attempt, deedsOf } from '../../shell/page/deed';
import { type FlaggedMinor, readMinor } from './minors/records';
import { type Overview, readOverview } from './overview';
import { PENALTIES } from './penalties';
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

/** As what the server notes the two answers to an appeal. */
export const ANSWERS: Readonly<Record<string, string>> = {
  restore: 'secAppealGrant',
  ignore: 'secAppealReject',
};

const DECISIONS = [
  ...PENALTIES.map(({ k }) => k),
  ...['delete', 'approveVerify', 'rejectVerify', 'listenDelete', 'listenPenalty'],
  ...Object.values(ANSWERS),
];

/** Whether a report was decided in this way. Another operator may have decided otherwise meanwhile. */
export function isDecided(
  { status, act = '' }: { status: string; act?: string },
  as: string,
): boolean {
  const isSame = act === as || act === ANSWERS[as];
  return status === 'done' && (isSame || !DECISIONS.includes(act));
}

type Standing = Pick<User, 'banned' | 'muteUntil' | 'securityScore' | 'photo'>;

/**
 * What each penalty leaves in the profile. Other operators, and the member, change the same one meanwhile, so each
 * is known by its own mark. A mute also costs points, but ends later than before.
 */
function isDone(penalty: string, now: Standing, before: Standing, { at }: Attempt): boolean {
  const [kind = '', hours] = penalty.split(' ');
  const { muteUntil = 0, securityScore = 0 } = now;
  if (kind === 'ban') return now.banned === true;
  if (kind === 'restore') return !now.banned && muteUntil < Date.now();
  if (kind === 'resetAvatar') return !now.photo && Boolean(before.photo);
  const isLonger = muteUntil !== (before.muteUntil ?? 0);
  if (kind === 'mute') {
    const length = muteUntil - at;
    const isAsLong =
      hours === '-1' ? length > YEAR : Math.abs(length - Number(hours) * HOUR) < HOUR;
    return isLonger && isAsLong;
  }
  // Whoever has no points left loses none.
  const { securityScore: points = 0 } = before;
  const isWarned = points > 0 && securityScore === Math.max(0, points - POINTS_OF_A_WARNING);
  return kind === 'warn' && isWarned && !isLonger && now.banned === before.banned;
}

/** No mute with an end is as long. */
const YEAR = 365 * DAY;

const POINTS_OF_A_WARNING = 10;

/**
 * About an account alone. The penalty is one of: ban, restore, resetAvatar, warn, and mute with its hours, -1 for
 * ever. Any other leaves no mark.
 */
export const sanctionOf = deedsOf('sanction', (uid) => ({
  async look(attempt): Promise<Fields | null> {
    const now = await askForStanding(uid);
    const before = record(parseJson(attempt.before)) as Standing;
    const applied = { banned: now.banned, mutedUntil: now.muteUntil };
    return isDone(attempt.what, now, before, attempt) ? { applied } : null;
  },
  canEnd: ({ what }) => what !== 'warn',
  before: async () => JSON.stringify(await askForStanding(uid)),
  unsure: UNSURE,
}));

async function askForStanding(uid: string): Promise<Standing> {
  const user = readUser(await API.user(uid));
  if (!user) throw new Error('console: the account did not come');
  const { banned = false, muteUntil = 0, securityScore = 0, photo = '' } = user;
  return { banned, muteUntil, securityScore, photo };
}
