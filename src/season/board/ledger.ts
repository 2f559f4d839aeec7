import { isRecord, listOf, number, text } from '../../core/base/read';
import { time } from '../../core/readers/read-fields';
import type { SeasonBoard } from './record';

/** Where points came from. */
export interface LedgerRow {
  kind: string;
  label: string;
  text: string;
  gain: number;
  /** When they were earned; 0 for those of the whole season. */
  ts: number;
}

export interface LedgerGroup {
  label: string;
  rows: LedgerRow[];
}

/** The rows by their kind, each kind where its first row stands. */
export function ledgerGroups(board: SeasonBoard): LedgerGroup[] {
  const groups = new Map<string, LedgerGroup>();
  for (const row of ledgerEntries(board)) {
    const name = row.kind || row.label;
    const group = groups.get(name) ?? { label: row.label, rows: [] };
    group.rows.push(row);
    groups.set(name, group);
  }
  return [...groups.values()];
}

/** What the server has written down, else the sums that the account's counts come to. */
function ledgerEntries({ entries, breakdown }: SeasonBoard): LedgerRow[] {
  if (entries?.length) return listOf(entries, readRow);
  return SUMS.flatMap(({ kind, label, field, unit, worth }) => {
    const count = breakdown[field] ?? 0;
    const gain = Math.round(count * worth);
    return count > 0 ? [{ kind, label, text: `${label} ${count} ${unit}`, gain, ts: 0 }] : [];
  });
}

const SUMS = [
  { kind: 'listen', label: '一起听歌', field: 'listenMinutes', unit: '分钟', worth: 1 / 6 },
  { kind: 'post', label: '发布帖子', field: 'posts', unit: '篇', worth: 8 },
  { kind: 'comment', label: '留下评论', field: 'comments', unit: '条', worth: 2 },
  { kind: 'like', label: '帖子被赞', field: 'likes', unit: '次', worth: 1 },
  { kind: 'checkin', label: '每日签到', field: 'checkins', unit: '天', worth: 1 },
  { kind: 'invite', label: '邀请同好', field: 'invites', unit: '人', worth: 10 },
] as const;

const LABELS = new Map([
  ['listen', '一起听歌'],
  ['post', '发帖'],
  ['comment', '评论'],
  ['like', '获赞'],
  ['checkin', '签到'],
  ['invite', '邀请'],
  ['xp', '等级经验'],
  ['base', '初始澄音'],
]);

function readRow(value: unknown): LedgerRow | null {
  if (!isRecord(value)) return null;
  const kind = text(value.kind);
  return {
    kind,
    label: text(value.source) || text(value.label) || LABELS.get(kind) || '澄音',
    text: text(value.text) || text(value.desc),
    gain: number(value.gain ?? value.amount),
    ts: time(value.ts),
  };
}
