/*
 * Opens, closes and tidies the layer that holds the zone. A fresh opening resets the route and
 * loads the home data, whereas opening it again while it is open only changes the page and scrolls
 * to the part asked for. The letters use the same path with lettersOnly set beforehand. Steps back
 * and the cleanup on leaving both work on the shared state, which otherwise outlives the layer.
 */
import { readKey, writeKey } from '../../core/base/storage';
import { Store } from '../../core/document/store';
import { toast } from '../../shell/frame/toast';
import { quizHistory } from './check/results';
import { forgetTaps } from './confirm';
import { layer, paint, setScreen } from './layer';
import { closeLetterModal } from './letters/card';
import { fetchUnread } from './letters/counts';
import { loadLetterRestriction } from './letters/load';
import { checkDrift, loadHome, scrollToKind } from './load';
import { pendingMoods } from './mood/sync';
import { pageTaps, zoneHTML } from './page';
import { forgetBreathe } from './relax/breathing';
import { stopScan, stopScanSilent } from './relax/scan';
import { closeReport } from './report/sheet';
import { show } from './route';
import { type Kind, state } from './state';
import { ownTh } from './treehole/whispers';

setScreen({
  draw: zoneHTML,
  back: goBack,
  // The signal `left` ends the visibility listener and also sets off tidyUp, so both are bound to
  // one stay in the zone.
  enter(left) {
    const look = (): void => {
      if (!document.hidden) checkDrift();
    };
    document.addEventListener('visibilitychange', look, { signal: left });
    left.addEventListener('abort', tidyUp);
  },
});

export const taps = layer.addTaps({ 'data-md-close': goBack, ...pageTaps });

export const { isOpen, close } = layer;

const KINDS: readonly Kind[] = ['breathe', 'treehole', 'quiz', 'letter'];

/**
 * An unknown name falls back to "home", so callers may pass any string.
 */
export function open(asked = ''): void {
  const kind = KINDS.find((one) => one === asked) ?? 'home';
  state.kind = kind;
  void fetchUnread();
  // The zone is already there, so this path returns before the steps that reset it and load it
  // anew.
  if (layer.isOpen()) {
    layer.open();
    if (kind === 'quiz') show('quiz');
    else if (state.lettersOnly) show('home');
    scrollToKind();
    return;
  }
  claimOldEntries();
  forgetTaps();
  Object.assign(state, { route: kind === 'quiz' ? 'quiz' : 'home', isLoaded: false });
  layer.open();
  maybeNotice();
  void loadHome();
}

/** The letters alone, on the tab that is asked for. */
export function openLetters(asked: { tab?: string } | string = {}): void {
  const tab = typeof asked === 'string' ? asked : asked.tab;
  // Set before `open`, which draws the zone and would otherwise begin with the full page.
  state.lettersOnly = true;
  state.letters.tab = tab === 'inbox' || tab === 'mine' ? tab : 'write';
  // Marks the earlier answer as unchecked, since loadLetterRestriction asks again below.
  state.letters.restriction.checked = false;
  open('letter');
  paint();
  void loadLetterRestriction();
}

/** What was stored before accounts were noted belongs to whoever opens the zone first. */
function claimOldEntries(): void {
  // Without a uid there is no account to which the entries could belong.
  if (!Store.get().me.uid) return;
  pendingMoods.save(pendingMoods.read());
  quizHistory.save(quizHistory.read());
  ownTh.save(ownTh.read());
}

const NOTICE = 'qnl.mental.privacyNotice.v1';
const NOTICE_AFTER = 350;

/** Says once on each phone that the notice about data has changed. */
function maybeNotice(): void {
  // The mark is written before the notice is shown. If it cannot be stored the notice is left out,
  // as it would otherwise return at each opening.
  if (readKey(NOTICE) || !writeKey(NOTICE, '1')) return;
  setTimeout(toast, NOTICE_AFTER, '数据说明已更新');
}

/** One step back: a card over the zone first, then its inner pages, then the zone itself. */
function goBack(): void {
  if (state.report) closeReport();
  else if (state.letters.rulesOpen) closeLetterModal();
  else if (state.route === 'scan') stopScan();
  else if (state.route === 'quiz') show('home');
  else layer.close();
}

/**
 * Uses the silent stop because stopScan would also show the home page while the zone is being
 * left. The lists and the chosen mood are kept for the next opening.
 */
function tidyUp(): void {
  forgetBreathe();
  stopScanSilent();
  Object.assign(state, { lettersOnly: false, report: null, isDone: false });
  state.letters.rulesOpen = false;
}
