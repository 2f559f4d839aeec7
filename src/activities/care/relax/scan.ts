/*
 * Leads through a relaxation of the body, moving on to the next part every 22 seconds. A clock
 * from everySecond writes the seconds passed into state.scan, and the view works out the part, the
 * dots, the moon and the time left from that one number. A pause stops the clock but keeps the
 * number, so going on means starting a new clock from it. The end of the last part and the stop
 * button both reset the state and show the home page.
 */
import { html, type Markup } from '../../../core/markup/html';
import type { Taps } from '../../../shell/frame/layer';
import { toast } from '../../../shell/frame/toast';
import { allowMusic } from '../../../shell/phone/music';
import { paint } from '../layer';
import { button } from '../parts';
import { show } from '../route';
import { state } from '../state';
import care from '../words.json';
import { cue } from './cues';
import { everySecond } from './seconds';

const SCAN_STEPS = care.bodyScan.steps;
const SCAN_STEP_SEC = 22;
const WHOLE = SCAN_STEPS.length * SCAN_STEP_SEC;

/** Where the moon stands over the sleeper for each part, in percent of the width. */
const MOON_OVER = [12, 44, 56, 74, 62, 86, 50, 50];

let stopCounting = (): void => {};

/** Begins the exercise, or goes on after a pause from the second where it was halted. */
function startScan(from = 0): void {
  // Ends a clock that may still be running, so that two of them do not write the same seconds.
  stopCounting();
  state.scan = { running: true, paused: false, seconds: from };
  allowMusic();
  if (!from) cue('part');
  stopCounting = everySecond((seconds) => {
    // A late tick can jump past the end, so this must not test for equality. The closing tone
    // sounds only if the tick comes less than one step after the end.
    if (seconds >= WHOLE) {
      // A sleeper whose phone wakes in the morning hears nothing.
      if (seconds < WHOLE + SCAN_STEP_SEC) cue('end');
      stopScan();
      toast('放松练习结束，慢慢回到当下');
      return;
    }
    state.scan.seconds = seconds;
    // At 44 seconds the remainder is 0 and the third part begins with its tone. The view does not
    // depend on this tick, since it divides the seconds itself.
    if (seconds % SCAN_STEP_SEC === 0) cue('part');
    paint();
  }, from);
  paint();
}

/**
 * Leaves `running` true and the seconds as they are, so the view stays on its part and offers to
 * go on.
 */
function pauseScan(): void {
  stopCounting();
  state.scan.paused = true;
  paint();
}

/**
 * Neither changes the route nor paints, so the zone can call it while it is being left.
 */
export function stopScanSilent(): void {
  stopCounting();
  state.scan = { running: false, paused: false, seconds: 0 };
}

/** Ends the exercise, and leads back to the home of the zone. */
export function stopScan(): void {
  stopScanSilent();
  show('home');
}

export function scanViewHTML(): Markup {
  const { running, seconds } = state.scan;
  // At 50 seconds this gives index 2, the third part, and below 22 - 6 = 16 seconds left.
  const at = Math.floor(seconds / SCAN_STEP_SEC);
  const { part = '', guide = '' } = SCAN_STEPS[at] ?? {};
  const left = SCAN_STEP_SEC - (seconds % SCAN_STEP_SEC);
  const info = running
    ? `第 ${at + 1} / ${SCAN_STEPS.length} 段 · 剩余 ${left} 秒`
    : '跟随引导，依次放松身体各部位';
  return html`
    <section class="md-scan" id="mdScanView">
      <div class="md-scan-dots" aria-hidden="true">
        ${SCAN_STEPS.map((_, i) => html`<i data-md-scan-dot="${i}" class="${i < at ? 'done' : running && i === at && 'cur'}"></i>`)}
      </div>
      <div aria-live="polite"><h2 id="mdScanPart">${part}</h2><p id="mdScanGuide">${guide}</p></div>
      <small class="md-info" id="mdScanInfo">${info}</small>
      <i class="md-moon" style="transform: translateX(${MOON_OVER[at] ?? 50}%)"></i>
      <div class="md-scan-bar" id="mdScanBar">${scanActHTML()}</div>
    </section>`;
}

function scanActHTML(): Markup {
  const { running, paused } = state.scan;
  if (!running) return button('#mdScanStart', '开始放松', false, 'md-lamp');
  return html`
    ${paused ? button('#mdScanResume', '继续', false, 'md-lamp') : button('#mdScanPause', '暂停', false, 'md-lamp')}
    ${button('#mdScanStop', '结束', false, 'md-lamp quiet')}`;
}

export const scanTaps = {
  '#mdScanOpen': () => show('scan'),
  '#mdScanStart': () => startScan(),
  '#mdScanResume': () => startScan(state.scan.seconds),
  '#mdScanPause': pauseScan,
  '#mdScanStop': stopScan,
} satisfies Taps;
