import { attempt } from '../../core/base/attempt';
import { mustMusicWait } from '../../media/radio';
import { render } from '../../shell/page/render';
import { addMusic, allowMusic } from '../../shell/phone/music';
import { ui } from '../../shell/state/ui';

const FILE = 'thanks-bgm.wav';
/** A player of the browser sounds softer than the same music in a loop of our own. */
const GAIN = 0.38;
const VOLUME = 0.55;

interface Voice {
  mute(isMuted: boolean): void;
  stop(): void;
}

let context: AudioContext | null = null;
/** From the start on, also while the file is still coming. */
let run: AbortController | null = null;
let voice: Voice | null = null;

/** Does nothing while it plays or comes, or the radio is heard. Muted music plays silently. */
export function startThanksBgm(): void {
  if (run || document.hidden || mustMusicWait()) return;
  run = new AbortController();
  void play(run.signal);
}

function stopThanksBgm(): void {
  run?.abort();
  attempt(() => voice?.stop());
  attempt(() => void context?.suspend());
  run = null;
  voice = null;
}

export function toggleThanksBgm(): void {
  ui.thanksMuted = !ui.thanksMuted;
  allowMusic();
  voice?.mute(ui.thanksMuted);
  // Where it was stopped, painting starts it again.
  render();
}

/** The music belongs to the page and follows it out of sight. The radio, which plays on, goes first. */
export function endMusicWith(left: AbortSignal): void {
  const follow = (): void => (document.hidden || mustMusicWait() ? stopThanksBgm() : resume());
  document.addEventListener('visibilitychange', follow, { signal: left });
  document.addEventListener('qnl:listen-state', follow, { signal: left });
  left.addEventListener('abort', stopThanksBgm);
  allowMusic();
  resume();
}

function resume(): void {
  if (ui.view === 'thanks' && !ui.thanksMuted) startThanksBgm();
}

addMusic({ pause: stopThanksBgm, resume });

async function play(ended: AbortSignal): Promise<void> {
  const made = await loop(ended).catch(() => null);
  if (!ended.aborted) voice = made ?? playerOfTheBrowser();
}

/** Without a gap between its end and its beginning. */
async function loop(ended: AbortSignal): Promise<Voice | null> {
  context ??= new AudioContext();
  const sound = context;
  // Whatever its state says: a pause that was asked for a moment ago may still be to come.
  void sound.resume();
  const file = await fetch(FILE, { signal: ended });
  const music = await sound.decodeAudioData(await file.arrayBuffer());
  if (ended.aborted) return null;

  const gain = sound.createGain();
  const source = sound.createBufferSource();
  const mute = (isMuted: boolean): void => {
    gain.gain.value = isMuted ? 0 : GAIN;
  };
  mute(ui.thanksMuted);
  source.buffer = music;
  source.loop = true;
  source.connect(gain).connect(sound.destination);
  source.start();
  return {
    mute,
    stop() {
      gain.gain.value = 0;
      source.stop();
      gain.disconnect();
    },
  };
}

/** For phones that cannot take the file apart. */
function playerOfTheBrowser(): Voice {
  const player = new Audio(FILE);
  Object.assign(player, { loop: true, preload: 'auto', volume: VOLUME, muted: ui.thanksMuted });
  // Refused, it stays silent until the page is entered again.
  player.play().catch(() => {});
  return {
    mute(isMuted) {
      player.muted = isMuted;
    },
    stop() {
      player.pause();
      player.currentTime = 0;
    },
  };
}
