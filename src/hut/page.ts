/*
 * Gives the shell the hut's page: its markup, its id, and the work around entering and painting.
 * The screen is worked out afresh from the opening door, the missing name and the stored pane, and
 * drawing, id and sounds all rely on that one answer. Entering ties music, chat, the regular look
 * and the listeners to one abort signal, which ends them when the page is left.
 */
import { every } from '../core/base/every';
import type { Markup } from '../core/markup/html';
import { render } from '../shell/page/render';
import type { Page } from '../shell/state/pages';
import { ui } from '../shell/state/ui';
import { onNewDay } from '../shell/sync/new-day';
import { coinPage } from './coins/coins-page';
import { needsName } from './coins/wallet';
import { dayStart } from './day/days';
import { refreshWeather } from './day/weather-request';
import { bootHTML, firstHTML } from './home/entry-pages';
import { roomPage } from './home/room-page';
import { fridgePage, mealHistoryPage } from './kitchen/fridge-pages';
import { settleMeals } from './kitchen/meals';
import { phonePage } from './kitchen/phone-page';
import { cartPage, checkoutPage, shopPage } from './kitchen/shop-pages';
import { back } from './leave';
import { settingsPage } from './settings-page';
import { sfx } from './sound/cues';
import { followMusic } from './sound/follow';
import { startBgm } from './sound/music';
import { byItself } from './state/agreement';
import type { Pane } from './state/record';
import { ensure, takeEaten } from './state/state';
import { pullOnce, save } from './state/sync';
import { fillField, keepWords } from './talk/field';
import { beginTalk, renewStatus } from './talk/load';
import { aiInfoPage, chatListPage, chatPage } from './talk/pages';
import { followTalk, noteTalkPlace, settleTalk } from './talk/scroll';
import { listPage, readPage } from './writing/diary-pages';
import { letterPage, mailPage, noticePage } from './writing/mail-pages';

/**
 * The Record type demands a page for every Pane, so a new pane without one does not compile.
 */
const PANES: Readonly<Record<Pane, () => Markup>> = {
  room: roomPage,
  list: listPage,
  read: readPage,
  phone: phonePage,
  shop: shopPage,
  cart: cartPage,
  checkout: checkoutPage,
  coins: coinPage,
  mail: mailPage,
  letter: letterPage,
  notice: noticePage,
  chatlist: chatListPage,
  aiinfo: aiInfoPage,
  chat: chatPage,
  fridge: fridgePage,
  mealHistory: mealHistoryPage,
  settings: settingsPage,
};

/** The screen that the hut shows: the opening door, the flyleaf for the name, or one of its panes. */
function screen(): Pane | 'boot' | 'first' {
  // The door comes before the name: a nameless hut still opens first, and shows the flyleaf
  // afterwards.
  if (ui.zhiri?.entering) return 'boot';
  return needsName() ? 'first' : ensure().pane;
}

function draw(): Markup {
  const now = screen();
  if (now === 'boot') return bootHTML();
  return now === 'first' ? firstHTML() : PANES[now]();
}

/** What happened while nobody looked is settled before it is shown. */
function settle(): void {
  const hut = ensure();
  // beginMeals is not called here, unlike at the first naming; only the missing first day is
  // filled in.
  if (hut.named && !hut.roomStart) hut.roomStart = dayStart();
  // byItself also carries the change into the remembered merge bases, so a meal that happens on
  // two phones is not counted twice when their copies meet.
  const settled = byItself(hut, () => settleMeals(hut));
  if (settled) save();
  // While the door is opening takeEaten is not even called, so the sound is left for a later look.
  if (screen() !== 'boot' && (takeEaten() || settled === 'meal')) sfx('eat');
  noteTalkPlace();
}

/** The light goes with the hour, the sky is another one, and she eats when it is time. */
const A_LOOK = 20_000;

function look(): void {
  // The timer and the visibility listener both come here, also when the page has just been hidden;
  // then nothing is fetched or drawn.
  if (document.hidden) return;
  void refreshWeather(false);
  render();
  renewStatus();
}

export const hutPage: Page = {
  draw,
  id: () => {
    const { idx, mailOpen } = ensure();
    const now = screen();
    // Entry 3 of the diary has the id "read3" and entry 4 "read4", so turning a page changes the
    // id although the pane stays "read". Letters and notices do the same with mailOpen.
    if (now === 'read') return `${now}${idx}`;
    return now === 'letter' || now === 'notice' ? now + mailOpen : now;
  },
  back() {
    back();
    return true;
  },
  keep: keepWords,
  seen: settle,
  painted() {
    fillField();
    settleTalk();
    // This runs after repeated paints, but startBgm returns early while a piece is playing, so no
    // second copy begins.
    if (screen() !== 'boot') startBgm();
  },
  enter(left) {
    followMusic(left);
    followTalk(left);
    pullOnce();
    void refreshWeather(false);
    beginTalk();
    every(A_LOOK, look, left);
    onNewDay(renewStatus, left);
    document.addEventListener('visibilitychange', look, { signal: left });
  },
};
