import { parseJson } from '../base/read';
import { readKey, writeKey } from '../base/storage';
import type { Settings, StoredDocument } from '../records';
import { isRemote } from '../server/connection';
import { textInSteps } from './document-text';
import { leastOf, lighten } from './lighten';
import { readDocument } from './read-document';
import { DEMO_MEMBER, emptySeed } from './seed';

/** Everything that outlives a restart lies under this key, as one text. */
export const KEY = 'qnl.v2';

/** Changes within this time are written together. */
const TOGETHER = 60;

/**
 * In a busy hour every event changes the document. A slow phone takes long to write a large one, and would
 * do little else: after each write it rests so many times as long, but no longer than this (ms).
 */
const REST = 50;
const LONGEST_REST = 2000;

/** Holds the document. It is changed in place, then saved. */
export const memory: { document: StoredDocument | null } = { document: null };

export function stored(): StoredDocument {
  return memory.document ?? load();
}

/** Reads the document. The start does so once more, when it knows whether there is a server. */
export function load(): StoredDocument {
  const source = readKey(KEY);
  const found = source ? readDocument(parseJson(source)) : memory.document;
  const document = found && isAtHome(found) ? found : begin(found?.settings);
  // Old versions left a trace of the server's password here, which nothing needs.
  if (isRemote()) document.me.pass = '';
  memory.document = document;
  save();
  return document;
}

/** A script of its own brings the demonstration's data, where there is no server. */
let demonstration = emptySeed;

export function demonstrateWith(seed: () => StoredDocument): void {
  demonstration = seed;
}

/** The choice of theme is the phone's, whatever else is replaced. */
function begin({ uiTheme, themeMigratedSV }: Settings = {}): StoredDocument {
  const document = isRemote() ? emptySeed() : demonstration();
  if (uiTheme !== undefined) document.settings.uiTheme = uiTheme;
  if (themeMigratedSV !== undefined) document.settings.themeMigratedSV = themeMigratedSV;
  return document;
}

/**
 * Demonstration data has no place beside a server, nor has its account, whose uid is "me". Without a
 * server, what was begun before that data had come is empty, and begins again.
 */
function isAtHome({ me, users }: StoredDocument): boolean {
  const isDemonstration = DEMO_MEMBER in users;
  if (!isRemote()) return isDemonstration || me.name !== '';
  return !isDemonstration || Boolean(me.uid && me.uid !== 'me');
}

type Timer = ReturnType<typeof setTimeout>;

/**
 * The way of the document onto the phone. The text of a large one is made in steps, and between them the page
 * answers taps, which may change what is being written:
 *
 *    0 ms   save()                          due: what else changes until 60 ms is written along
 *   60 ms   the first chats become text     making
 *   70 ms   a message comes, save()         stale: half of the text would be older than the other half
 *   80 ms   the last chats become text      idle: instead of that text, a new one is made and written at once
 */
type Writing =
  | { phase: 'idle' }
  | { phase: 'due'; timer: Timer }
  | { phase: 'making'; timer: Timer; nextStep(): string | null; isStale: boolean };

let writing: Writing = { phase: 'idle' };

/** The storage has no room for the whole document. */
let isFull = false;

let restsUntil = 0;

/** Writes the document soon. The time runs from the first change, so many changes cannot delay it. */
export function save(): void {
  if (writing.phase === 'idle') writeIn(Math.max(TOGETHER, restsUntil - performance.now()));
  else if (writing.phase === 'making') writing.isStale = true;
}

function writeIn(delay: number): void {
  writing = { phase: 'due', timer: setTimeout(write, delay) };
}

/** Takes the next step of the text. After the last one it stands on the phone. */
function write(): void {
  const begun = writing.phase === 'making' ? writing : null;
  writing = { phase: 'idle' };
  const { document } = memory;
  if (!document) return;
  const nextStep = begun?.nextStep ?? textInSteps(document, isFull);
  const isStale = begun?.isStale ?? false;
  const text = nextStep();
  if (text === null) {
    writing = { phase: 'making', timer: setTimeout(write), nextStep, isStale };
    return;
  }
  if (isTooLong(text)) {
    // The smaller one is made in steps, too.
    isFull = true;
    writeIn(0);
    return;
  }
  const start = performance.now();
  if (isStale) saveNow();
  else if (readKey(KEY) !== text) keep(text);
  const end = performance.now();
  restsUntil = end + Math.min(REST * (end - start), LONGEST_REST);
}

/**
 * A storage without room for the whole document gets a smaller one, if a server holds the rest. The
 * whole one is tried again when the member leaves: making it in vain takes longer than a tap may.
 * Without room for the smaller one, settings and unsent words must not go with the long list of chats.
 */
function keep(text: string): void {
  if ((!isTooLong(text) && writeKey(KEY, text)) || !isRemote()) return;
  if (isFull) {
    if (memory.document) writeKey(KEY, JSON.stringify(leastOf(memory.document)));
    return;
  }
  isFull = true;
  saveNow();
}

/** A longer text would be felt with every write, and leave no room for anything else. */
const LONGEST = 600_000;

function isTooLong(text: string): boolean {
  return !isFull && isRemote() && text.length > LONGEST;
}

export function saveNow(): void {
  // A text in the making is older than this one.
  if (writing.phase === 'making') writing = { phase: 'due', timer: writing.timer };
  const { document } = memory;
  if (document) keep(JSON.stringify(isFull ? lighten(document) : document));
}

/** Writes at once, before the page may be gone. */
export function flush(): void {
  if (writing.phase !== 'idle') clearTimeout(writing.timer);
  writing = { phase: 'idle' };
  restsUntil = 0;
  isFull = false;
  saveNow();
}
