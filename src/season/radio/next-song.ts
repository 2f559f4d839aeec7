import { steadyNow } from '../../core/base/steady-clock';
import {
  correctLength,
  deck,
  ensureBackup,
  ensurePrimary,
  fetchInto,
  isPlaying,
  load,
  onPlayer,
  refresh,
  songWas,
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

/** Called every second: small differences vanish without a break in the sound. */
export function keepPace(): void {
  const { primary } = deck;
  if (!primary || !isPlaying() || primary.seeking || deck.change === 'both') return;
  const ahead = primary.currentTime - serverNowPos();
  if (deck.change === 'begun') learnStart(ahead);
  primary.playbackRate = pace(ahead, primary.playbackRate);
}

function learnStart(ahead: number): void {
  deck.change = 'none';
  if (Math.abs(ahead) >= LONGEST_START / 1000) return;
  startTime = Math.max(0, Math.min(LONGEST_START, startTime - ahead * 1000));
}

const SOON = 1200;

/** The player tells of its end too late for the next song, so a timer begins it. */
function prepareChange(): void {
  const player = ensurePrimary();
  const left = ((player.duration - player.currentTime) / player.playbackRate) * 1000;
  if (deck.change === 'near' || !isPlaying() || !(left < SOON)) return;
  deck.change = 'near';
  const begin = (): void => {
    // The song has ended before, and the next one plays.
    if (deck.change !== 'near') return;
    deck.change = 'none';
    const isNearEnd = player.duration - player.currentTime < SOON / 1000;
    if (isPlaying() && isNearEnd && isNextReady()) advanceTrack();
  };
  setTimeout(begin, Math.max(0, left - startTime));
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
  deck.mayRetry = true;
  setState({ index, playing: true, ...nextBeginning(state) });
  if (isReady) takeTurns();
  else load(trackUrl(current()));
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
  const change = primary.ended ? 'begun' : 'both';
  Object.assign(deck, { primary: backup, backup: primary, change });
  primary.playbackRate = 1;
  correctLength();
  songWas('heard');
  void tryPlay();
}

/** Enough for the last moments of a song. */
const ENDING = 400;

/** Fetches the next song while this one plays. */
export function schedulePrebuffer(): void {
  const prepare = (): void => {
    if (deck.change === 'both') deck.change = 'begun';
    // What everybody hears comes first.
    if (deck.song === 'loading') return;
    fetchInto(ensureBackup(), nextAddress());
  };
  if (deck.change === 'both') setTimeout(prepare, ENDING);
  else prepare();
}
