import { API } from '../../core/api';
import { isRecord, record } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { paintLayers } from '../../shell/frame/layers';
import { isCommon, noteSent } from './agreement';
import { cloudOf } from './copy';
import { mergeCopy } from './merge';
import type { HutState } from './record';
import { repaintHut } from './repaint';
import { ensure, store } from './state';

/** A burst of changes is sent once, so long (ms) after its last. */
const QUIET = 1200;
/** After so long (ms) without a word, the member may have taken up another phone and changed the copy. */
const TRUSTED_FOR = 15_000;
/** After so many messages the copy is looked at, too: phones do not remember for ever what they said. */
const UNSEEN = 6;

/**
 * The exchange with the server about one record. Another account begins another. One request goes at a time,
 * and `next` says what is due after it. A look at the copy is followed by ours, so that both end up the same:
 *
 *   a visit ─► look ─► send ─► nothing
 *   a change ────────► send ─► nothing     with a look before it when the last one is long ago
 */
interface Line {
  readonly hut: HutState;
  timer?: ReturnType<typeof setTimeout> | undefined;
  /** What the server holds, as far as we know; empty when unknown. */
  text: string;
  heardAt: number;
  /** Messages since the copy was looked at. */
  unseen: number;
  busy: boolean;
  /** Ends with the exchange that runs now, or ran last. */
  talk: Promise<void>;
  next: 'nothing' | 'look' | 'send';
  /** Cleared on this phone: the copy comes back with a name, or with the next visit. */
  isCleared: boolean;
}

let line: Line | null = null;

function current(): Line {
  const hut = ensure();
  if (line?.hut !== hut) {
    clearTimeout(line?.timer);
    const talk = Promise.resolve();
    line = {
      hut,
      text: '',
      heardAt: 0,
      unseen: 0,
      busy: false,
      talk,
      next: 'nothing',
      isCleared: false,
    };
  }
  return line;
}

/** After every change that must survive. */
export function save(): void {
  store();
  cloudPush(false);
}

let isWaiting = false;

/** For what is written down while a page is drawn: all of it is stored together. */
export function saveSoon(): void {
  if (isWaiting) return;
  isWaiting = true;
  queueMicrotask(() => {
    isWaiting = false;
    save();
  });
}

/** Sends the hut, now or once the member pauses. */
function cloudPush(force: boolean): void {
  if (!hasServer()) return;
  const ours = current();
  clearTimeout(ours.timer);
  ours.timer = undefined;
  if (force) {
    if (ours.next === 'nothing') ours.next = ours.unseen < UNSEEN ? 'send' : 'look';
    begin(ours);
  } else {
    sendBeforeSleep();
    ours.timer = setTimeout(() => cloudPush(true), QUIET);
  }
}

/** Fetches what other phones have done in the hut. */
export function cloudPull(): void {
  if (!hasServer()) return;
  const ours = current();
  ours.next = 'look';
  ours.isCleared = false;
  begin(ours);
}

/** Once it is known whether other phones have a hut of this account, or nobody can tell. */
export function exchanged(): Promise<void> {
  return current().talk;
}

/** A hut that has never heard of the server's copy asks for it, however it was entered. */
export function pullOnce(): void {
  const { heardAt, next, isCleared } = current();
  if (!heardAt && next !== 'look' && !isCleared) cloudPull();
}

/** The record was cleared on this phone, and the member is asked for a name. */
export function leaveCopyAlone(): void {
  current().isCleared = true;
}

function hasServer(): boolean {
  const { uid } = API.isRemote() && API.token ? record(Store.get().me) : record(null);
  return Boolean(uid);
}

/** One request at a time, or an older copy could arrive after a newer one. */
function begin(ours: Line): void {
  if (!ours.busy && (ours.hut.named || !ours.isCleared)) ours.talk = exchange(ours);
}

async function exchange(ours: Line): Promise<void> {
  ours.busy = true;
  try {
    while (current() === ours && ours.next !== 'nothing') {
      // Nothing is written over a copy that was not looked at.
      if (ours.next === 'look' || Date.now() - ours.heardAt > TRUSTED_FOR) await look(ours);
      else await send(ours);
    }
  } catch {
    // The record knows what the server may lack. The next change sends it, after a look at the copy.
    Object.assign(ours, { text: '', heardAt: 0, next: 'nothing' } satisfies Partial<Line>);
  } finally {
    ours.busy = false;
  }
}

async function look(ours: Line): Promise<void> {
  const reply = await API.zhiriState();
  ours.next = 'send';
  if (current() !== ours) return;
  if (!isRecord(reply)) throw new Error('hut: an empty reply tells nothing of the copy');
  Object.assign(ours, { heardAt: Date.now(), unseen: 0 });
  const { hut } = ours;
  if (!isRecord(reply.state)) return;
  const before = JSON.stringify(cloudOf(hut));
  mergeCopy(hut, reply.state);
  store();
  const after = JSON.stringify(cloudOf(hut));
  if (isCommon(hut)) ours.text = after;
  if (after === before) return;
  repaintHut();
  // Games show the coins.
  paintLayers();
}

async function send(ours: Line): Promise<void> {
  ours.next = 'nothing';
  if (JSON.stringify(cloudOf(ours.hut)) === ours.text) return;
  noteSent(ours.hut);
  store();
  const copy = cloudOf(ours.hut);
  const text = JSON.stringify(copy);
  await API.zhiriSave(copy);
  Object.assign(ours, { text, heardAt: Date.now(), unseen: ours.unseen + 1 });
}

let isListening = false;

/** What still waits is sent before the page goes to sleep. */
function sendBeforeSleep(): void {
  if (isListening) return;
  isListening = true;
  document.addEventListener('visibilitychange', () => {
    if (document.hidden && line?.timer) cloudPush(true);
  });
}
