import { API } from '../../core/api';
import { isRecord, listOf, record, text } from '../../core/base/read';
import { readStored, writeStored } from '../../core/base/storage';
import { cut, pick } from '../../core/base/text';
import { pad, timeHM } from '../../core/base/time';
import { nameOf, time } from '../../core/readers/read-fields';
import { belongings } from '../../shell/state/belongings';
import { myName, myUid } from '../me';
import { apiGet, apiPost } from '../server';
import lines from './chat-lines.json';
import { changed, session } from './state';

export interface ListenMessage {
  /** The server's, or "m" and its time; lines of the demonstration have none. */
  id: string;
  uid: string;
  name: string;
  text: string;
  ts: number;
  photo: string;
  /** It has not reached the server. */
  unsent?: true;
}

const KEY = 'qnl.sv.listen.chat';
const KEPT = 50;

/** What members of the demonstration say to a phone whose server is away, and only for so long. */
let aside: ListenMessage[] = [];
let seed: ListenMessage[] | null = null;
belongings.push(() => {
  aside = [];
});

function readChat(): ListenMessage[] {
  return listOf(readStored(KEY), readMessage);
}

function saveChat(rows: readonly ListenMessage[]): void {
  writeStored(KEY, rows.slice(-KEPT));
  changed();
}

/** Far beyond what members can write here. */
const LONGEST_LINE = 200;

function readMessage(value: unknown): ListenMessage | null {
  if (!isRecord(value)) return null;
  return {
    id: text(value.id),
    uid: text(value.uid),
    name: nameOf(value.name) || nameOf(value.by),
    text: cut(text(value.text), LONGEST_LINE),
    ts: time(value.ts),
    photo: text(value.photo) || text(value.avatarPhoto),
    ...(value.unsent === true && { unsent: true }),
  };
}

/** The talk as it stands, each line with the key that its report names. */
export function chatRows(): (ListenMessage & { key: string })[] {
  const stored = readChat();
  const isAside = !session.remote && aside.length > 0;
  const rows = isAside
    ? [...stored, ...aside].sort((a, b) => a.ts - b.ts)
    : stored.length
      ? stored
      : seedLines();
  return rows.map((row, i) => ({ ...row, key: row.id || `m${row.ts}_${i}` }));
}

const SEED_AGES = [120_000, 80_000, 30_000];

/** An empty room invites nobody to talk. */
function seedLines(): ListenMessage[] {
  const now = Date.now();
  seed ??= lines.seed.map((line, i) => demoLine(line, now - (SEED_AGES[i] ?? 0)));
  return seed;
}

function demoLine(
  { name, text: words }: { name: string; text: string },
  ts: number,
): ListenMessage {
  return { id: '', uid: `demo-${name}`, name, text: words, ts, photo: '' };
}

/**
 * Adds the lines that are not there yet; what fell out of a full room does not come back. A phone keeps
 * its member's own line while nobody has answered (here "hi?"), and others write meanwhile:
 *
 *   stored      the server tells   merged
 *   A B         A B C              A B C
 *   A C hi?     A B C              A B hi? C    all read the server's order, and "hi?" keeps its place
 *   A hi?       A hi               A hi         the reply was lost, not the line
 *   A hi? hi?   A hi               A hi? hi     whoever says the same twice has two lines
 *   A           A B B              A B          the server has told a line twice
 */
export function mergeChat(
  kept: readonly ListenMessage[],
  told: readonly ListenMessage[],
): ListenMessage[] {
  const stored = eachOnce(kept);
  const sent = eachOnce(told);
  const known = new Set(stored.map(mergeKey));
  const news = sent.filter((one) => !known.has(mergeKey(one)));
  const arrived = arrivedAmong(stored, news);
  const oldest = stored.length >= KEPT ? Math.min(...stored.map(({ ts }) => ts)) : 0;
  const left = stored.filter((row) => !arrived.has(row));
  const added = news.filter(({ ts }) => ts >= oldest);
  return inOrderOf(sent, [...left, ...added]).slice(-KEPT);
}

function eachOnce(rows: readonly ListenMessage[]): ListenMessage[] {
  return [...new Map(rows.map((row) => [mergeKey(row), row])).values()];
}

/** Own lines without an answer that the server tells of now, each for one line of the server. */
function arrivedAmong(
  stored: readonly ListenMessage[],
  news: readonly ListenMessage[],
): ReadonlySet<ListenMessage> {
  const arrived = new Set<ListenMessage>();
  for (const one of news) {
    const own = stored.find((row) => row.unsent && !arrived.has(row) && isSame(row, one));
    if (own) arrived.add(own);
  }
  return arrived;
}

/** The lines that the server tells change places among themselves; the others stay where they are. */
function inOrderOf(
  sent: readonly ListenMessage[],
  rows: readonly ListenMessage[],
): readonly ListenMessage[] {
  const places = new Map(sent.map((message, i) => [mergeKey(message), i]));
  const placeOf = (row: ListenMessage): number => places.get(mergeKey(row)) ?? -1;
  const told = rows.filter((row) => placeOf(row) >= 0).sort((a, b) => placeOf(a) - placeOf(b));
  const ordered: ListenMessage[] = [];
  for (const row of rows) {
    const next = placeOf(row) < 0 ? row : told.shift();
    if (next) ordered.push(next);
  }
  return ordered;
}

const RETOLD_WITHIN = 60_000;

function isSame(row: ListenMessage, sent: ListenMessage): boolean {
  const isNear = Math.abs(row.ts - sent.ts) < RETOLD_WITHIN;
  return !sent.unsent && isNear && row.uid === sent.uid && row.text === sent.text;
}

function mergeKey({ id, uid, ts }: ListenMessage): string {
  return id || `${uid}${ts}`;
}

/** Made by a phone, and unknown to the server. */
const OWN_ID = /^m\d+$/;

/** Lines of the server that it no longer tells, though it tells older ones: its operators removed them. */
export function removedFrom(
  rows: readonly ListenMessage[],
  sent: readonly ListenMessage[],
): ReadonlySet<string> {
  const told = new Set(sent.map(({ id }) => id));
  const since = Math.min(...sent.map(({ ts }) => ts));
  const removed = rows.filter(
    ({ id, ts }) => id && !OWN_ID.test(id) && !told.has(id) && since > 0 && ts >= since,
  );
  return new Set(removed.map(({ id }) => id));
}

function take(sent: readonly ListenMessage[], removed?: ReadonlySet<string>): void {
  const stored = readChat();
  const left = stored.filter(({ id }) => !removed?.has(id));
  const merged = mergeChat(left, sent);
  const isNew = merged.length !== stored.length || merged.some((row, i) => row !== stored[i]);
  if (isNew) saveChat(merged);
}

let isPulling = false;

export async function pullChat(): Promise<void> {
  if (!session.remote || isPulling) return;
  isPulling = true;
  const before = readChat();
  const reply = record(await apiGet('/api/listen/messages').catch(() => null));
  isPulling = false;
  const sent = listOf(reply.messages, readMessage);
  take(sent, removedFrom(before, sent));
}

const LONGEST = 80;
const ANSWER_AFTER = 1200;
const ANSWER_WITHIN = 800;

export async function send(words: string): Promise<void> {
  const said = cut(words.trim(), LONGEST).trim();
  if (!said) return;
  const ts = Date.now();
  const own = { id: `m${ts}`, uid: myUid(), name: myName(), text: said, ts, photo: '' };
  if (!session.remote) {
    // The others are on the server, even while this phone cannot reach it.
    pushChat(API.isRemote() ? { ...own, unsent: true } : own);
    setTimeout(answer, ANSWER_AFTER + Math.random() * ANSWER_WITHIN);
    return;
  }
  underway.add(own.id);
  // It stands there at once, and stays when the phone ends the app before the answer is here.
  take([{ ...own, unsent: true }]);
  try {
    const reply = record(await apiPost('/api/listen/message', { text: said }));
    take([readMessage(reply.message) ?? own], new Set([own.id]));
  } catch {
    // It stands there as it is, unless the server has told it since.
  }
  underway.delete(own.id);
  changed();
}

/** Own lines without an answer: it is too early to say that they were not sent. */
const underway = new Set<string>();

export function isUnsent({ id, unsent }: ListenMessage): boolean {
  return unsent === true && !underway.has(id);
}

function pushChat(message: ListenMessage): void {
  take([message]);
  session.channel?.postMessage({ t: 'chat', m: message });
}

function answer(): void {
  const line = pick(lines.replies);
  if (!line || !session.state) return;
  const said = demoLine(line, Date.now());
  if (!API.isRemote()) pushChat(said);
  else {
    aside.push(said);
    changed();
  }
}

/** 03-05 09:07: the room spans days. */
export function timeShort(ts: number): string {
  const date = new Date(ts || Date.now());
  return `${pad(date.getMonth() + 1)}-${pad(date.getDate())} ${timeHM(date)}`;
}
