import { steadyNow } from '../../core/steady-clock';
import {
  deck,
  ensureBackup,
  ensurePrimary,
  isPlaying,
  loadInto,
  onPlayer,
  refresh,
  tryPlay,
} from './deck';
import { pace } from './pace';
import { current, type Listening, placedBy, serverNowPos, session, setState } from './state';
import { wrapped } from './timeline';
import { trackUrl } from './track';

onPlayer({ ended: advanceTrack, timeupdate: prepareChange });

/** Phones take so long (ms) from the word to the sound. Each change of songs teaches it better. */
let startTime = 80;
const LONGEST_START = 300;
let hasJustChanged = false;

/** Called every second: small differences vanish without a break in the sound. */
export function keepPace(): void {
  const { primary } = deck;
  if (!primary || !isPlaying() || primary.seeking || deck.ending) return;
  const ahead = primary.currentTime - serverNowPos();
  if (hasJustChanged && Math.abs(ahead) < LONGEST_START / 1000) {
    startTime = Math.max(0, Math.min(LONGEST_START, startTime - ahead * 1000));
  }
  hasJustChanged = false;
  primary.playbackRate = pace(ahead, primary.playbackRate);
}

const SOON = 1200;
let timer = 0;

/** The player tells of its end too late for the next song, so a timer begins it. */
function prepareChange(): void {
  const player = ensurePrimary();
  const left = ((player.duration - player.currentTime) / player.playbackRate) * 1000;
  if (timer || !isPlaying() || !(left < SOON)) return;
  const begin = (): void => {
    timer = 0;
    const isNearEnd = player.duration - player.currentTime < SOON / 1000;
    if (player === deck.primary && isPlaying() && isNearEnd && isNextReady()) advanceTrack();
  };
  timer = window.setTimeout(begin, Math.max(0, left - startTime));
}

function nextAddress(): string {
  const { state } = session;
  return state ? trackUrl(state.queue[wrapped(state.index + 1, state.queue.length)]) : '';
}

function isNextReady(): boolean {
  const { backup } = deck;
  const isThere = (backup?.readyState ?? 0) >= HTMLMediaElement.HAVE_CURRENT_DATA;
  return isThere && backup?.dataset.src === nextAddress();
}

/** The phone goes on by itself; the server's next word corrects it where it is elsewhere. */
function advanceTrack(): void {
  const { state } = session;
  if (!state) return;
  const isReady = isNextReady();
  const index = wrapped(state.index + 1, state.queue.length);
  Object.assign(deck, { retries: 1, load: 'loading' });
  setState({ index, playing: true, ...nextBeginning(state) });
  if (isReady) takeTurns();
  else loadInto(ensurePrimary(), trackUrl(current()), true);
  schedulePrebuffer();
  refresh();
}

/** So far (s) the server's clock and a song's true length may be apart. */
const TRUSTED = 2;

type Beginning = Pick<Listening, 'began' | 'position' | 'receivedAt'>;

/** By the server's clock the next song begins where this one ends, whatever the phone was busy with. */
function nextBeginning({ began, queue, index }: Listening): Beginning {
  const length = (queue[index]?.duration ?? 0) * 1000;
  if (began && length) {
    const next = placedBy({ from: began.from + length, to: began.to + length });
    if (Math.abs(next.position) < TRUSTED) return next;
  }
  return { began: null, position: 0, receivedAt: steadyNow() };
}

function takeTurns(): void {
  const { primary, backup } = deck;
  if (!primary) return;
  Object.assign(deck, { primary: backup, backup: primary, load: 'ready' });
  deck.ending = primary.ended ? null : primary;
  primary.playbackRate = 1;
  hasJustChanged = true;
  void tryPlay();
}

/** Enough for the last moments of a song. */
const ENDING = 400;

/** Fetches the next song while this one plays. */
export function schedulePrebuffer(): void {
  const prepare = (): void => {
    deck.ending = null;
    loadInto(ensureBackup(), nextAddress(), false);
  };
  if (deck.ending) setTimeout(prepare, ENDING);
  else prepare();
}
