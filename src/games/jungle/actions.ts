/*
 * Maps the controls of jungle chess to what they do and hands them to the layer at load. Leaving,
 * restarting or resigning a running game goes through `confirm`, whose yes runs the matching entry
 * of `AGREED`. On entry `bindLayer` starts a clock and two listeners, which end with the layer's
 * signal.
 */
import { every } from '../../core/base/every';
import { toast } from '../../shell/frame/toast';
import { lookAtBoard } from '../shared/cards-in-sight';
import type { Controls } from '../shared/controls';
import { hideGuide } from './ask';
import { tapCell } from './board-taps';
import { game } from './game';
import { history } from './history';
import { addManners, layer, render } from './layer';
import { close, giveUp, showPick } from './leave';
import { DIFFS, type LevelKey } from './levels';
import { finish, start } from './play';
import { type Confirmation, confirmCard, replayCard, rulesCard } from './screens/cards';
import { cards, isPlaying, stage } from './stage';
import { stopThinking } from './think';
import { askUndo, resolveAiAsk } from './undo';

/** What happens when the member says yes. */
const AGREED: Readonly<Record<Confirmation, () => void>> = {
  restart: () => start(),
  resign: () => finish('b', '你主动认输，这一局芷歌获胜。'),
  exit: close,
};

function confirm(about: Confirmation): void {
  cards.open({ draw: () => confirmCard(about), agreed: AGREED[about], gone: hideGuide });
}

/**
 * Own keys only: with `in`, an inherited name such as `toString` would pass for a level.
 */
const isLevel = (name = ''): name is LevelKey => Object.hasOwn(DIFFS, name);

/** Every control of the game by the name in its `data-jg`. */
export const controls = {
  back: () => {
    if (isPlaying()) confirm('exit');
    else close();
  },
  diff: (control) => {
    const level = control?.dataset.d;
    if (isLevel(level)) start(level);
  },
  cell: (control) => tapCell(Number(control?.dataset.i)),
  rules: () => cards.open({ draw: rulesCard }),
  // A missing or unreadable place becomes 0, the first record.
  hist: (control) => showHistoryDetail(Number(control?.dataset.i) || 0),

  undo: askUndo,
  restart: () => (game.winner ? start() : confirm('restart')),
  resign: () => confirm('resign'),
  'confirm-yes': cards.agree,
  'confirm-no': cards.close,
  'ai-undo-yes': () => resolveAiAsk(true),
  'ai-undo-no': () => resolveAiAsk(false),

  closemask: cards.close,
  look: () => {
    cards.close();
    lookAtBoard(layer.element);
  },
  // Wrapped, since a handler is given its control, which `start` would take for a level.
  again: () => start(),
  pick: showPick,
} satisfies Controls;

addManners({
  controls,
  entered: bindLayer,
  left() {
    giveUp();
    stopThinking();
  },
  // No answer counts as a no.
  unanswered: () => resolveAiAsk(false),
});

/** `isVisit`: the member has come for this game alone. */
export function showHistoryDetail(i: number, isVisit = false): void {
  const record = history()[i];
  // Spreading `false` adds nothing, so outside a visit the card gets no `gone`.
  if (!record) toast('这条对局记录已经不存在了');
  else cards.open({ draw: () => replayCard(record), ...(isVisit && { gone: endVisit }) });
}

/** With the card the member leaves, too, unless another game has begun. */
function endVisit(): void {
  if (layer.isOpen() && stage.view === 'pick') close();
}

function bindLayer(): void {
  const { element, left: signal } = layer;
  // Redraws each second, but not in a hidden page or once there is a winner.
  every(1000, () => document.hidden || game.winner || render(), signal);
  window.addEventListener('resize', render, { signal });
  element?.addEventListener('click', onClick, { signal });
}

/** What lies dimmed beneath a card leads back to it. */
function onClick({ target }: Event): void {
  // Tests the target itself, not its ancestors, so a tap on something inside the mask does not
  // count.
  if (target instanceof Element && target.matches('.bd-mask')) cards.close();
}
