import type { Markup } from '../../core/markup/html';
import { toast } from '../../shell/frame/toast';

/** A question or a result over the screen of a game. */
export interface Card {
  draw(): Markup;
  /** It stands in its screen, under the board, instead of over everything. */
  isDocked?: true;
  /** What the member's yes to it does. */
  agreed?(): void;
  /** The game waits for the answer. When the card goes without one, the layer is told (`unanswered`). */
  needsAnswer?: true;
  /** It is gone, whatever took it away. */
  gone?(): void;
}

/** The layer over which the cards lie. */
interface Beneath {
  /** Another card is up, or none. */
  changed(): void;
  /** A card that needed an answer has gone without one. */
  unanswered(): void;
}

/**
 * The place for one card over a game. While one needs an answer no other card takes its place, or
 * the game would wait for ever.
 */
export function cardPlace() {
  let current: Card | null = null;
  let beneath: Beneath | null = null;
  const close = (): void => {
    const gone = current;
    if (!gone) return;
    current = null;
    gone.gone?.();
    beneath?.changed();
    if (gone.needsAnswer) beneath?.unanswered();
  };
  return {
    get card(): Card | null {
      return current;
    },

    /** Whether it is up now. */
    open(card: Card): boolean {
      if (current?.needsAnswer) {
        toast('先回答这一问，再做别的');
        return false;
      }
      current?.gone?.();
      current = card;
      beneath?.changed();
      return true;
    },

    close,

    /** The member has said yes. What follows may bring up a card of its own. */
    agree(): void {
      const card = current;
      close();
      card?.agreed?.();
    },

    lieOver(layer: Beneath): void {
      beneath = layer;
    },
  };
}
