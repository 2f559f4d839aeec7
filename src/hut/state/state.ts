import { hash } from '../../core/base/hash';
import { parseJson, record } from '../../core/base/read';
import { readKey, readStored, removeKeys, writeStored } from '../../core/base/storage';
import type { StoredKey } from '../../core/base/stored-keys';
import { dayKey } from '../../core/base/time';
import { newClientId } from '../../core/document/merge-messages';
import { Store } from '../../core/document/store';
import { dayStart } from '../day/days';
import { settleMeals } from '../kitchen/meals';
import { normalizeStorage } from '../kitchen/storage-limits';
import { agreeOn, byItself } from './agreement';
import { readFirstHut, readHut } from './read-hut';
import type { HutState } from './record';

/** The record in memory, and whose it is. */
let hutState: HutState | null = null;
let owner = '';

/** She ate when the record was read, which a game may have asked for. It is heard in the hut. */
let hasEaten = false;

export function takeEaten(): boolean {
  const had = hasEaten;
  hasEaten = false;
  return had;
}

const STORED = 'qnl.zhiri';
const key = (uid: string): StoredKey => `${STORED}.v3.${uid}`;
const oldKey = (uid: string): StoredKey => `${STORED}.v2.${uid}`;

function uid(): string {
  return Store.get().me.uid || 'local';
}

/** The hut of the account that is signed in now. */
export function ensure(): HutState {
  const now = uid();
  if (!hutState || owner !== now) {
    owner = now;
    hutState = load(now);
  }
  return hutState;
}

/** Every hut that this phone knows, of all accounts. */
export function forgetAll(): void {
  removeKeys(STORED);
  hutState = null;
}

/** Puts the record on storage. Pictures of the chat go first when there is no room for all. */
export function store(): void {
  const hut = ensure();
  if (writeStored(key(owner), hut)) return;
  const chatMsgs = hut.chatMsgs.map(({ image, ...message }) =>
    image?.startsWith('data:') || !image ? message : { ...message, image },
  );
  writeStored(key(owner), { ...hut, chatMsgs, chatImg: '' });
}

function load(uid: string): HutState {
  const current = readKey(key(uid));
  const source = record(parseJson(current ?? ''));
  const hut = current === null ? readFirstHut(readStored(oldKey(uid))) : readHut(source);
  if (hut.fridgeRule !== 'player') emptyOldFridge(hut);
  if (hut.named && !hut.roomStart) hut.roomStart = dayStart();
  hut.seed ||= hash(uid) || 20261120;
  hut.agreed ??= agreeOn(hut);
  // Earlier versions kept the last message only, which had grown from all that was known.
  for (const said of hut.sent) said.heard ??= { ...hut.heard };
  hut.phone ||= newClientId();
  byItself(hut, () => {
    normalizeStorage(hut);
    hasEaten ||= settleMeals(hut) === 'meal';
  });
  return hut;
}

/** It used to fill itself. Since then only what the member puts in is there. */
function emptyOldFridge(hut: HutState): void {
  Object.assign(hut, {
    fridge: [],
    meals: {},
    lastMeal: '',
    mealsDay: dayKey(),
    fridgeManual: true,
    fridgeRule: 'player',
  } satisfies Partial<HutState>);
}
