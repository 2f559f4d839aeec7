/*
 * Shows how frequent each personality type is below a result, and refreshes the figures while that
 * section is unfolded. unfoldDist paints at once with what is kept for the same result, or a
 * loading line, then loads if need be and starts to poll. Whatever arrives goes into dist.shown,
 * from which distHTML draws. One AbortController is both switch and state: folding aborts it,
 * which ends the polling and discards late answers.
 */
import { API } from '../../core/api';
import { every } from '../../core/base/every';
import { byId } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import { section } from '../board/sections';
import { paint } from '../overlay';
import { nameOf } from './questions';
import type { Result } from './score';
import { fetchStats, loadStats, type Share, type Shares } from './statistics';

const ASK_EVERY = 4000;

/** How frequent each type is, below a result. */
interface Distribution {
  of: Result | null;
  /** What unfolding it begins with, once it has been loaded for this result. */
  kept: Shares | null;
  shown: Shares | null;
}

let life = new AbortController();
// Aborted from the start, because a live signal means unfolded.
life.abort();
const dist: Distribution = { of: null, kept: null, shown: null };

export function isUnfolded(): boolean {
  return !life.signal.aborted;
}

export function foldDist(): void {
  life.abort();
  dist.shown = null;
}

/**
 * Call it only while folded: the controller is replaced without being aborted, so an earlier poll
 * would run on beside the new one.
 */
export async function unfoldDist(result: Result): Promise<void> {
  life = new AbortController();
  const left = life.signal;
  // Compared by identity: a repeated test makes a new Result, and even with the same type its
  // figures are loaded again.
  if (dist.of !== result) Object.assign(dist, { of: result, kept: null });
  dist.shown = dist.kept;
  paint();
  scrollToDist();
  if (!dist.kept) {
    const loaded = await loadStats(result.type);
    // Kept even if the member has folded the section meanwhile, so the next unfolding has figures
    // at once.
    if (dist.of === result) dist.kept = loaded;
    if (left.aborted) return;
    dist.shown = loaded;
    paint();
    scrollToDist();
  }
  poll(result.type, left);
}

function poll(type: string, left: AbortSignal): void {
  if (!API.isRemote()) return;
  const ask = async (): Promise<void> => {
    const shares = await fetchStats(type).catch(() => null);
    // A failed request leaves the last figures standing.
    if (!shares || left.aborted) return;
    dist.shown = shares;
    paint();
  };
  every(ASK_EVERY, () => document.hidden || ask(), left);
}

/** Only the pane itself scrolls: the browser's own way would move what lies around it, too. */
function scrollToDist(): void {
  const pane = byId('svMbtiBody');
  const place = byId('svDist');
  if (!pane || !place) return;
  const top = place.getBoundingClientRect().top - pane.getBoundingClientRect().top;
  pane.scrollBy({ top, behavior: 'smooth' });
}

export function distHTML(myType: string): Markup {
  const { shown } = dist;
  if (!shown) return html`<p class="sv-loading">正在统计全服人格占比……</p>`;
  const { isLive, list } = shown;
  const content = html`
    <div class="sv-podium">${list.slice(0, 2).map(podium)}</div>
    ${list.map((one) => shareRow(one, one.type === myType))}
    ${!list.length && html`<p class="sv-empty">还没有人留下人格结果</p>`}
    <p class="sv-hint">占比按已提交测试的账号计算；同一个人只计一次，重测会覆盖旧结果。</p>`;
  return section('全服人格占比', isLive ? '实时统计 · 每 4 秒刷新' : '预览样本', content);
}

function podium({ type, pct }: Share, i: number): Markup {
  const place = ['TOP 1 · 全服第一', 'TOP 2 · 全服第二'][i];
  return html`<div><small>${place}</small><b>${type}</b><em>${nameOf(type)} · ${percent(pct)}</em></div>`;
}

/**
 * A bar is at least 2% wide, so a share of 0.1 can still be seen while its label says 0.1%.
 */
function shareRow({ type, pct }: Share, isMine: boolean): Markup {
  return html`
    <div class="sv-dist ${isMine && 'mine'}">${type}<span><i style="width: ${Math.max(2, pct)}%"></i></span><em>${percent(pct)}</em></div>`;
}

function percent(pct: number): string {
  return `${pct.toFixed(1)}%`;
}
