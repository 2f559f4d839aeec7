import { API } from '../../core/api';
import { every } from '../../core/base/every';
import { record } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { readSecurityStats } from '../../core/readers/read-security';
import type { SecurityStats } from '../../core/records';
import { renderQuietly } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { refreshSelf } from '../../shell/sync/self-refresh';
import { countUp, figureOf } from './count-up';

const EVERY = 3000;

/** Keeps the counters and the account current while one of the pages that show them is open. */
export function startSecurityLiveStatsPoll(left: AbortSignal): void {
  const look = (): void => {
    void loadSecurityLiveStats();
    void refreshSelf();
    // A mute may have ended by itself meanwhile.
    renderQuietly();
  };
  void loadSecurityLiveStats();
  every(EVERY, () => document.hidden || look(), left);
}

async function loadSecurityLiveStats(): Promise<void> {
  if (!API.isRemote()) return;
  const reply = await API.securityStats().catch(() => null);
  const stats = record(reply).ok ? readSecurityStats(reply) : undefined;
  if (stats) paintSecurityLiveStats(stats);
}

function paintSecurityLiveStats(stats: SecurityStats): void {
  const before = new Map(cells().map((cell) => [cell.dataset.secstat, figureOf(cell)]));
  ui.securityStats = stats;
  keep(stats);
  renderQuietly();
  for (const cell of cells()) {
    const key = cell.dataset.secstat as keyof SecurityStats;
    countUp(cell, before.get(key) ?? 0, stats[key], (value) => {
      cell.textContent = String(value);
    });
  }
}

function cells(): HTMLElement[] {
  return [...document.querySelectorAll<HTMLElement>('[data-secstat]')];
}

/** The next start shows them at once. Storage is written only when they have changed. */
function keep(stats: SecurityStats): void {
  const stored = Store.get();
  const signature = JSON.stringify(Object.values(stats));
  if (stored.securityStatsSig === signature) return;
  stored.securityStats = stats;
  stored.securityStatsSig = signature;
  Store.save();
}
