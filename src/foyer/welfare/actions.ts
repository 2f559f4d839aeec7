import type { ActionTable } from '../../core/markup/act';
import { byId } from '../../core/markup/dom';
import { guarded } from '../../safety/minor/gate';
import { go } from '../../shell/page/navigate';
import { ui } from '../../shell/state/ui';
import { contactOfficial } from './contact';
import { copyInvitation, submitCode } from './invitation';
import { openSupportChooser } from './support-ways';

export const welfareActions = {
  'support-pay': { run: () => !guarded('pay') && openSupportChooser() },
  'copy-invite': { run: () => copyInvitation() },
  'invite-submit': { run: () => submitCode() },
  'welfare-invite': { run: () => showInvitation() },
  'go-qq-group': { run: () => showGroup() },
  'welfare-policy': { run: () => openPolicy() },
  'contact-official': { run: () => contactOfficial() },
} satisfies ActionTable;

/** The keyboard would stop a page that is still moving. */
const FOCUS_AFTER = 320;
/** By then (ms) the page has come up. */
const SCROLL_AFTER = 280;

function showInvitation(): void {
  toMiddle(byId('welfareInvite'));
  setTimeout(() => byId('inviteCodeInput')?.focus({ preventScroll: true }), FOCUS_AFTER);
}

function showGroup(): void {
  if (guarded('qq')) return;
  go('support');
  setTimeout(() => toMiddle(document.querySelector('.welfare-qq-card')), SCROLL_AFTER);
}

function toMiddle(element: Element | null): void {
  element?.scrollIntoView({ behavior: 'smooth', block: 'center' });
}

function openPolicy(): void {
  ui.rulesTab = 'support';
  go('rules');
}

type Table = typeof welfareActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
