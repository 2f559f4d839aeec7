/*
 * Takes a report of a postcard from the open sheet to the server and then into the stored reports.
 * Opening puts the card into `state.reporting`, submitting reads it from there with the chosen
 * reason, and a finished report empties it again. `state.acting` holds a mark while the request is
 * under way, and `renderPage` shows each of these steps.
 */
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { sameAccount } from '../../core/server/connection';
import { refusalOf } from '../../core/server/request';
import { ownReport } from '../../posts/own-report';
import { toast, toastError } from '../../shell/frame/toast';
import { renderPage } from './layer';
import type { Postcard } from './records';
import { alreadyReported, KIND } from './reported';
import { state } from './state';

export function openReportSheet(id: string): void {
  const card = state.messages.find((one) => one.id === id);
  if (!card) return;
  if (alreadyReported(id)) {
    toast('你已经举报过这条留言');
    return;
  }
  state.reporting = card;
  renderPage();
}

export function closeReportSheet(): void {
  state.reporting = null;
  renderPage();
}

export async function submitReport(reason: string): Promise<void> {
  const card = state.reporting;
  // Without a card this reads `report:undefined`, but the next line returns before the name is
  // used. The report sheet builds the same name to disable its buttons.
  const name = `report:${card?.id}`;
  if (!card || state.acting.has(name)) return;
  // Must be asked before the request, since the answer may come when another account is signed in.
  const isMine = sameAccount();
  state.acting.add(name);
  renderPage();
  let trouble: unknown;
  try {
    await API.report(KIND, card.id, reason, card.name, card.text, card.uid, '');
  } catch (error) {
    trouble = error;
  }
  // A change of account makes `state` fresh, so this answer has no mark to take away and must not
  // add to the new member's reports.
  if (!isMine()) return;
  state.acting.delete(name);
  // Status 409 counts as reported already: the card is marked, but no second report is stored.
  const isKnown = refusalOf(trouble).status === 409;
  if (trouble && !isKnown) {
    // `state.reporting` stays as it is, so the sheet remains open and its reasons can be pressed
    // again.
    toastError(trouble, '举报提交失败，请稍后重试');
  } else {
    state.reported.add(card.id);
    if (!isKnown) keepReport(card, reason);
    // The sheet may show another card by now, and that one must stay open.
    if (state.reporting?.id === card.id) state.reporting = null;
    toast(isKnown ? '你已经举报过这条留言' : '举报已提交，感谢你的反馈');
  }
  renderPage();
}

/** This phone remembers it, so that nobody reports a postcard twice. */
function keepReport(card: Postcard, reason: string): void {
  const { id: targetId, uid, name: target, text: content } = card;
  const typeLabel = '旅行留言';
  const report = { type: KIND, typeLabel, targetId, targetUid: uid, target, content, reason, uid };
  Store.pushReport(ownReport(report));
}
