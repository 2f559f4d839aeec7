import { isRemote } from './connection';
import { textInSteps } from './document-text';
import { lighten } from './lighten';
import { parseJson } from './read';
import { readDocument } from './read-document';
import type { StoredDocument } from './records';
import { DEMO_MEMBER, emptySeed, seed } from './seed';
import { readKey, writeKey } from './storage';

/** Everything that outlives a restart lies under this key, as one text. */
export const KEY = 'qnl.v2';

/** Changes within this time are written together. */
const TOGETHER = 60;

/** Holds the document. It is changed in place, then saved. */
export const memory: { document: StoredDocument | null } = { document: null };

let waiting: ReturnType<typeof setTimeout> | undefined;
let isFull = false;

export function stored(): StoredDocument {
  return memory.document ?? load();
}

/**
 * Reads the document. The theme is asked for before the app knows whether it has a server, so the
 * start loads a second time and then replaces a demonstration that was begun too early.
 */
export function load(): StoredDocument {
  const source = readKey(KEY);
  const held = memory.document;
  const found = source ? readDocument(parseJson(source)) : held;
  const document = found && isAtHome(found) ? found : begin();
  // What the first load was used for: its choice of theme may still wait to be written.
  const latest = waiting === undefined ? found : held;
  if (latest) keepTheme(latest, document);
  // Old versions left a trace of the server's password here, which nothing needs.
  if (isRemote()) document.me.pass = '';
  memory.document = document;
  save();
  return document;
}

function begin(): StoredDocument {
  return isRemote() ? emptySeed() : seed();
}

/** Demonstration data has no place beside a server. */
function isAtHome({ me, users }: StoredDocument): boolean {
  return !isRemote() || Boolean(me.uid) || !(DEMO_MEMBER in users);
}

function keepTheme({ settings }: StoredDocument, document: StoredDocument): void {
  const { uiTheme, themeMigratedSV } = settings;
  if (uiTheme !== undefined) document.settings.uiTheme = uiTheme;
  if (themeMigratedSV !== undefined) document.settings.themeMigratedSV = themeMigratedSV;
}

/** Writes the document soon. The time runs from the first change, so many changes cannot delay it. */
export function save(): void {
  isStale = nextStep !== null;
  waiting ??= setTimeout(write, TOGETHER);
}

/** Of the text that is being made. */
let nextStep: (() => string | null) | null = null;
/** Something has changed since its first step. */
let isStale = false;

function write(): void {
  waiting = undefined;
  const { document } = memory;
  if (!document) return;
  nextStep ??= textInSteps(isFull ? lighten(document) : document);
  const text = nextStep();
  if (text === null) {
    waiting = setTimeout(write);
    return;
  }
  nextStep = null;
  if (isStale) saveNow();
  else if (readKey(KEY) !== text) keep(text);
}

/**
 * A storage without room for the whole document gets a smaller one, if a server holds the rest. The
 * whole one is tried again when the member leaves: making it in vain takes longer than a tap may.
 */
function keep(text: string): void {
  const fits = isFull || !isRemote() || text.length <= LONGEST;
  if ((fits && writeKey(KEY, text)) || isFull || !isRemote()) return;
  isFull = true;
  saveNow();
}

/** A longer text would be felt with every write, and leave no room for anything else. */
const LONGEST = 1_500_000;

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
  isFull = false;
  saveNow();
}
