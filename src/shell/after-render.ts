import { API } from '../core/api';
import { G } from '../core/app';
import { byId } from '../core/dom';
import { isRecord } from '../core/read';
import { type ListPosition, settleList } from './scroll';
import { ui } from './ui';

const ARRIVAL = 520;
const INVITE_EVERY = 8000;

/** What single pages need once they stand. */
export function afterRender(thanksPosition: ListPosition | null): void {
  if (ui.view === 'thanks') {
    G.startThanksBgm?.();
    if (thanksPosition && !ui.thanksSkipRestore) {
      settleList(document.querySelector('.thanks-scroll'), thanksPosition);
    }
  }
  if (ui.view === 'community') restoreTopicRow();
  if (ui.view === 'support') loadInvite();
  if (ui.view === 'rules') showChosenPolicy();
  setTimeout(() => {
    for (const card of document.querySelectorAll('.post.fresh')) card.classList.remove('fresh');
  }, ARRIVAL);
}

function restoreTopicRow(): void {
  // Rows begin there by themselves, and asking this one would lay out the page too early.
  const { topicScroll } = ui;
  if (!topicScroll) return;
  const place = (): void => {
    const row = byId('topicRow');
    if (row && row.scrollLeft !== topicScroll) row.scrollLeft = topicScroll;
  };
  place();
  requestAnimationFrame(place);
}

let chosenPolicy: Element | null = null;

/** The tabs of the policies are wider than the phone. Once for each page: then the finger may move them. */
function showChosenPolicy(): void {
  const tab = document.querySelector<HTMLElement>('.policy-tabs .active');
  if (!tab?.parentElement || tab === chosenPolicy) return;
  chosenPolicy = tab;
  const row = tab.parentElement;
  row.scrollLeft = tab.offsetLeft - (row.clientWidth - tab.offsetWidth) / 2;
}

function loadInvite(): void {
  if (!API.isRemote() || Date.now() - (ui.inviteLoadedAt ?? 0) <= INVITE_EVERY) return;
  ui.inviteLoadedAt = Date.now();
  API.invite().then(
    (reply) => {
      if (!isRecord(reply) || reply.ok !== true) return;
      ui.invite = reply;
      if (ui.view === 'support' && document.querySelector('.invite-card')) G.refreshView?.();
    },
    () => {},
  );
}
