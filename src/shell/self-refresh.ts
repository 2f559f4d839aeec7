import { API } from '../core/api';
import { G } from '../core/app';
import { readAccount } from '../core/read-account';
import type { Me, RiskCase } from '../core/records';
import { Store } from '../core/store';
import { applyMe } from './account';
import { maybeAccountNotice } from './notices';
import { renderQuietly } from './render';
import { isSessionOver, leaveForSignIn, returnFromSignIn } from './session-over';

const EVERY = 15_000;
const MINOR_EVERY = 30_000;

let refreshedAt = 0;
let minorAt = 0;

/** Fetches the account again. The screen is looked at only when something of the account changed. */
export async function refreshSelf(force = false): Promise<void> {
  if (!API.isRemote() || document.hidden) return;
  const now = Date.now();
  if (!force && now - refreshedAt < EVERY) return;
  refreshedAt = now;
  syncMinorProtection(now);

  const { token } = API;
  if (!token) return;
  const reply = await API.me().catch((error: unknown) => {
    if (API.token === token && isSessionOver(error)) leaveForSignIn();
  });
  const account = readAccount(reply);
  if (API.token !== token || !account?.uid) return;
  const { me } = Store.get();
  const before = meVisualSig(me);
  applyMe(reply);
  returnFromSignIn();
  maybeAccountNotice(account);
  if (meVisualSig(me) === before) return;
  renderQuietly();
}

function syncMinorProtection(now: number): void {
  if (!G.Minor?.sync || now - minorAt <= MINOR_EVERY) return;
  minorAt = now;
  try {
    G.Minor.sync();
  } catch {
    // The next refresh tries again.
  }
}

/** Changes with what the account's pages show. Flowers, follows and mails have their own way there. */
function meVisualSig(me: Me): string {
  const { frame, title, security, riskDevice } = me;
  return JSON.stringify([
    ...[me.uid, me.name, me.avatar, me.bg, me.bio, me.xp, me.lv, me.level, me.levelOverride],
    ...[me.serverDay, me.streak, me.streakBest, me.v, me.vType, me.vSub],
    ...[me.muteUntil, me.postBlockUntil, me.msgBlockUntil, me.securityEmail],
    ...[me.banned, me.muted, me.postBlocked, me.msgBlocked],
    ...[inForce(me.riskControl), me.riskControl?.caseId ?? ''],
    ...[inForce(me.riskReview), me.riskReview?.caseId ?? ''],
    ...[riskDevice?.id ?? '', riskDevice?.active === true],
    ...[security?.score, security?.level, security?.restrictions?.length ?? 0],
    typeof frame === 'string' ? frame : frame?.id || frame?.style || '',
    typeof title === 'string' ? title : title?.key || title?.name || '',
  ]);
}

function inForce(risk: RiskCase | null | undefined): boolean {
  return risk?.active === true || (risk?.active !== false && Boolean(risk?.caseId));
}
