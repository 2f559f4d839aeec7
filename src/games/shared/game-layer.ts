import { attr, type Child, html, type Markup } from '../../core/markup/html';
import { createLayer } from '../../shell/frame/layer';
import { rest } from '../../shell/frame/rest';
import type { cardPlace } from './cards';
import { attendCards } from './cards-in-sight';
import type { Controls } from './controls';
import { gameHead } from './parts';

export interface Screen {
  title: string;
  sub: string;
  body: Markup;
  /** Before the coins in the head, or in their place. */
  more?: Child;
  end?: Child;
}

/** What happens in the layer. Modules that need the layer themselves add it when they load. */
interface Manners {
  /** One of them is `back`, which is in the head and also the phone's back key. */
  controls: Controls;
  entered?(): void;
  left?(): void;
  /** A card that needed an answer has gone without one: that is a no. */
  unanswered?(): void;
}

/** The layer of a game: a head, the screen that is up, and the card over it. Its controls carry `mark`. */
export function gameLayer(game: {
  /** Of all ids: "jg" makes jgLayer, jgTitle and jgBody. */
  prefix: string;
  label: string;
  mark: `data-${string}`;
  cards: ReturnType<typeof cardPlace>;
  /** Which screen is up: each begins at its top. */
  view(): string;
  screen(): Screen;
  /** A game has begun and is not over. */
  isPlaying(): boolean;
  /** Draws what is no markup. */
  drawBoards?(): void;
}) {
  const { prefix, label, mark, cards } = game;
  let shown = { view: '', card: cards.card };
  const manners: Manners[] = [];
  const useControl = (name: string, control?: HTMLElement): void => {
    const table = manners.find(({ controls }) => Object.hasOwn(controls, name));
    table?.controls[name]?.(control);
  };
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
      for (const one of manners) one.entered?.();
      left.addEventListener('abort', () => {
        // What lay beneath comes up.
        rest();
        for (const one of manners) one.left?.();
      });
    },
    atStake: () => (game.isPlaying() ? '这一局还没有结束，离开后不会保留。' : ''),
    back: () => (cards.card ? cards.close() : useControl('back')),
  });
  layer.addTaps({ [mark]: useControl });
  const render = (): void => {
    layer.paint();
    game.drawBoards?.();
    attendCards(layer.element, cards.card);
  };
  cards.lieOver({
    changed: render,
    unanswered() {
      for (const one of manners) one.unanswered?.();
    },
  });
  return {
    layer,
    /** Shows the game as it stands now. */
    render,
    addManners: (some: Manners): void => void manners.push(some),
  };
}
