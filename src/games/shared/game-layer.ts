import { attr, type Child, html, type Markup } from '../../core/html';
import { createLayer } from '../../shell/layer';
import { rest } from '../../shell/rest';
import type { cardPlace } from './cards';
import { attendCards } from './cards-in-sight';
import { gameHead } from './parts';

export interface Screen {
  title: string;
  sub: string;
  body: Markup;
  /** Before the coins in the head, or in their place. */
  more?: Child;
  end?: Child;
}

/**
 * The layer of a game: a head, the screen that is up, and the card over it. Its controls carry `mark`;
 * besides those that the game names itself, `back`, `entered` and `left` are used.
 */
export function gameLayer(game: {
  /** Of all ids: "jg" makes jgLayer, jgTitle and jgBody. */
  prefix: string;
  label: string;
  mark: `data-${string}`;
  useControl(name: string, control?: HTMLElement): void;
  cards: ReturnType<typeof cardPlace>;
  /** Which screen is up: each begins at its top. */
  view(): string;
  screen(): Screen;
  /** A game has begun and is not over. */
  isPlaying(): boolean;
  /** Draws what is no markup. */
  drawBoards?(): void;
}) {
  const { prefix, label, mark, useControl, cards } = game;
  let shown = { view: '', card: cards.card };
  const layer = createLayer({
    id: `${prefix}Layer`,
    label,
    draw() {
      const { body, ...head } = game.screen();
      const { card } = cards;
      return html`<div class="bd-layer">
        ${gameHead({ prefix, back: attr(mark, 'back'), ...head })}
        <div class="bd-body" id="${prefix}Body" data-key="${game.view()}">${body}</div>
        ${!card?.isDocked && card?.draw()}
      </div>`;
    },
    painted() {
      const now = { view: game.view(), card: cards.card };
      if (now.view !== shown.view || now.card !== shown.card) rest();
      shown = now;
    },
    enter(left) {
      rest();
      useControl('entered');
      left.addEventListener('abort', () => {
        // What lay beneath comes up.
        rest();
        useControl('left');
      });
    },
    atStake: () => (game.isPlaying() ? '这一局还没有结束，离开后不会保留。' : ''),
    back: () => (cards.card ? cards.close() : useControl('back')),
  });
  layer.addTaps({ [mark]: useControl });
  return {
    layer,
    /** Shows the game as it stands now. */
    render(): void {
      layer.paint();
      game.drawBoards?.();
      attendCards(layer.element, cards.card);
    },
  };
}
