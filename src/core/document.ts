import { isRemote } from './connection';
import { textInSteps } from './document-text';
import { lighten } from './lighten';
import { parseJson } from './read';
import { readDocument } from './read-document';
import type { Settings, StoredDocument } from './records';
import { DEMO_MEMBER, emptySeed } from './seed';
import { readKey, writeKey } from './storage';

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

let waiting: ReturnType<typeof setTimeout> | undefined;
let isFull = false;
let restsUntil = 0;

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

/** Writes the document soon. The time runs from the first change, so many changes cannot delay it. */
export function save(): void {
  isStale = nextStep !== null;
  waiting ??= setTimeout(write, Math.max(TOGETHER, restsUntil - performance.now()));
}

/** Of the text that is being made. */
let nextStep: (() => string | null) | null = null;
/** Something has changed since its first step. */
let isStale = false;

function write(): void {
  waiting = undefined;
  const { document } = memory;
  if (!document) return;
  nextStep ??= textInSteps(document, isFull);
  const text = nextStep();
  if (text === null) {
    waiting = setTimeout(write);
    return;
  }
  nextStep = null;
  if (isTooLong(text)) {
    // The smaller one is made in steps, too.
    isFull = true;
    isStale = false;
    waiting = setTimeout(write);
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
 */
function keep(text: string): void {
  if ((!isTooLong(text) && writeKey(KEY, text)) || isFull || !isRemote()) return;
  isFull = true;
  saveNow();
}

/** A longer text would be felt with every write, and leave no room for anything else. */
const LONGEST = 1_500_000;

function isTooLong(text: string): boolean {
  return !isFull && isRemote() && text.length > LONGEST;
}

export function saveNow(): void {
  nextStep = null;
  isStale = false;
  const { document } = memory;
  if (document) keep(JSON.stringify(isFull ? lighten(document) : document));
}

/** Writes at once, before the page may be gone. */
export function flush(): void {
  clearTimeout(waiting);
  waiting = undefined;
  restsUntil = 0;
  isFull = false;
  saveNow();
}
