/*
 * Chooses what fills the journey's page from `state.screen` and `state.data`, without changing
 * either.
 */
import { html, type Markup } from '../../core/markup/html';
import { boardHTML } from './sections/board';
import { closedBanner, heroHTML } from './sections/hero';
import { inviteHTML } from './sections/invitation';
import { journeyHTML } from './sections/journey';
import { messagesHTML } from './sections/postcards';
import { regionsHTML } from './sections/regions';
import { routeHTML } from './sections/route';
import { authDeadCard, errorCard, guestCard, retryCard, skeleton } from './sections/states';
import { ledgerHTML, tasksHTML, votesHTML } from './sections/tasks';
import { state } from './state';

export function screenHTML(): Markup {
  const { screen, data } = state;
  // The named screens come before the look at `data`, so an expired session hides a page that was
  // already loaded.
  if (screen === 'guest') return guestCard();
  if (screen === 'expired') return authDeadCard();
  if (screen === 'retrying') return retryCard();
  if (screen === 'failed') return errorCard();
  // Also covers the screen `page` without data, so the blocks below can rely on it being there.
  if (!data || screen === 'loading') return skeleton();
  // The layer lets these blocks rise one after another in this order.
  return html`
    ${closedBanner(data)}
    ${heroHTML(data)}
    ${journeyHTML(data)}
    ${boardHTML(data)}
    ${ledgerHTML(data)}
    ${votesHTML(data)}
    ${tasksHTML(data)}
    ${regionsHTML(data)}
    ${inviteHTML(data)}
    ${messagesHTML(data)}
    ${routeHTML(data)}`;
}
