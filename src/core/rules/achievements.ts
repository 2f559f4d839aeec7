import type { Achievement, User } from '../records';
import { ACHIEVEMENTS, type CatalogueEntry, QUALITY_LABEL } from './achievement-catalogue';
import { levelInfo } from './levels';

export * from './achievement-catalogue';

/** What a member has done so far; a missing count is 0. */
export interface Counters {
  posts?: number;
  likes?: number;
  friends?: number;
  streak?: number;
  comments?: number;
  /** Posts written between midnight and five. */
  night?: number;
  invites?: number;
  gameTop?: number;
  flowerSent?: number;
  lettersSent?: number;
  letterReplies?: number;
  mineHardWinsV2?: number;
}

/** The catalogue with the member's progress, then what only the server knows. */
export function achOf(user: User = {}, stats: Counters = {}): Achievement[] {
  const list = ACHIEVEMENTS.map((entry) => entryOf(entry, user, stats));
  for (const sent of user.achievements ?? []) {
    const known = list.find((one) => one.key === sent.key);
    if (known) merge(known, sent);
    else list.push({ ...sent });
  }
  return list;
}

function entryOf(entry: CatalogueEntry, user: User, stats: Counters): Achievement {
  // Who is among the first five only the server can tell.
  const progress = entry.limited ? 0 : progressOf(entry, user, stats);
  return {
    key: entry.key,
    name: entry.name,
    mark: entry.mark,
    desc: entry.desc,
    target: entry.target,
    now: Math.min(progress, entry.target),
    got: progress >= entry.target,
    hidden: entry.hidden ?? false,
    limited: Boolean(entry.limited),
    limit: entry.limited ?? 0,
    quality: entry.quality,
    qualityLabel: QUALITY_LABEL[entry.quality],
    ordinal: 0,
    unlockedAt: 0,
    on: user.achShow?.[entry.key] !== false,
  };
}

function progressOf({ kind }: CatalogueEntry, user: User, stats: Counters): number {
  const count = (name: 'flowerSent' | 'lettersSent' | 'letterReplies' | 'mineHardWinsV2') =>
    stats[name] ?? user[name] ?? 0;
  switch (kind) {
    case 'always':
    case 'limited':
      return 1;
    case 'level':
      return levelOf(user, stats);
    case 'flowers':
      return count('flowerSent');
    case 'letters':
      return Math.min(count('lettersSent'), count('letterReplies'));
    case 'mineHard':
      return count('mineHardWinsV2');
    default:
      return stats[kind] ?? 0;
  }
}

function levelOf(user: User, stats: Counters): number {
  const { posts = 0, friends = 0, streak = 0 } = stats;
  const { v, vType, vSub, lv, official, uid } = user;
  return levelInfo(user.xp, { posts, friends, streak, v, vType, vSub, lv, official, uid }).lv;
}

/** The server decides what is got and since when; how it is shown stays the app's own choice. */
function merge(known: Achievement, sent: Achievement): void {
  const { target = 0, now = 0 } = known;
  // Servers that list only what was got leave the mark out.
  known.got = sent.got !== false;
  known.now = known.got ? Math.max(now, sent.now || target) : Math.min(now, sent.now ?? 0);
  known.unlockedAt = sent.unlockedAt || (known.unlockedAt ?? 0);
  known.ordinal = sent.ordinal || (known.ordinal ?? 0);
  for (const name of ['holders', 'limitedLeft', 'limit'] as const) {
    const count = sent[name];
    if (count !== undefined) known[name] = count;
  }
  for (const name of ['name', 'mark', 'desc'] as const) {
    const words = sent[name];
    if (words) known[name] = words;
  }
}
