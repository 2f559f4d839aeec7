import { every } from '../core/base/every';
import { html } from '../core/markup/html';
import { sameAccount } from '../core/server/connection';
import { repaintRows } from '../shell/page/render';
import { whenIdle } from '../shell/page/room';
import { getBoard } from './board/board';
import { dailyState, levelOf } from './board/levels';
import type { SeasonBoard } from './board/record';
import { fmtSeasonStart, seasonLabel } from './board/season-name';
import { type CardFigures, cardRows } from './card';
import { num } from './numbers';
import { readArt } from './radio/art';
import { topRow } from './top-row';

/** What the card shows until the next answer, and to whom. */
let last: { isMine(): boolean; board: SeasonBoard } | null = null;

const LOOK_EVERY = 3200;

/** Keeps the figures current while the card's page is on the stage. */
export function attendFigures(left: AbortSignal): void {
  every(LOOK_EVERY, () => document.hidden || refresh(), left);
  void refresh();
  // The card leads to the radio.
  whenIdle(readArt);
}

async function refresh(): Promise<void> {
  const board = await getBoard();
  last = { isMine: sameAccount(), board };
  showFigures();
}

/** Writes nothing but what has changed, so no film near the card is disturbed. */
export function showFigures(): void {
  repaintRows(cardRows(figures()));
}

export function figures(): CardFigures | undefined {
  if (!last?.isMine()) return undefined;
  const { myScore, todayGain, dailyCap, season, top } = last.board;
  const level = levelOf(myScore);
  const daily = dailyState(todayGain, dailyCap);
  const start = fmtSeasonStart(season?.startAt);
  return {
    mine: html`
      <span class="sv-season-pill" id="svSeasonPill">${seasonLabel(season?.name) || 'SONAVEL'}${start && html`<small> · ${start}</small>`}</span>
      <div class="sv-score">
        <b id="svHomeScore">${num(myScore)}</b><small>澄音值 · ${level.name}</small>
        <span class="sv-daily-pill ${daily.atCap ? 'at-cap' : daily.near && 'near'}" id="svDailyPill">今日 <span id="svDailyNow">${num(daily.today)}</span> <span id="svDailyCap">/ ${num(daily.cap)}</span></span>
      </div>
      <span class="sv-level"><i id="svHomeBar" style="width: ${level.progress}%"></i></span>`,
    best: html`${top
      .slice(0, 3)
      .map((entry, i) => topRow(entry, i, `${num(entry.score)} 澄音`, '分'))}`,
  };
}
