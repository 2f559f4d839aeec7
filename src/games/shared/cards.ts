import type { Markup } from '../../core/html';
import { toast } from '../../shell/toast';

/** A question or a result over the screen of a game. */
export interface Card {
  draw(): Markup;
  /** It stands in its screen, under the board, instead of over everything. */
  isDocked?: true;
  /** What the member's yes to it does. */
  agreed?(): void;
  /** She waits for the answer: this control counts as used when the card goes without one. */
  otherwise?: string;
  /** It is gone, whatever took it away. */
  gone?(): void;
}

/**
 * The place for one card over a game. While she waits for an answer no other card takes its place, or
 * the game would wait for ever.
 */
export function cardPlace(game: {
  useControl(name: string): void;
  /** Another card is up, or none. */
  changed(): void;
}) {
  let current: Card | null = null;
  const close = (): void => {
    const gone = current;
    if (!gone) return;
    current = null;
    gone.gone?.();
    game.changed();
    if (gone.otherwise) game.useControl(gone.otherwise);
  };
  return {
    get card(): Card | null {
      return current;
    },

    /** Whether it is up now. */
    open(card: Card): boolean {
      if (current?.otherwise) {
        toast('先回答这一问，再做别的');
        return false;
      }
      current?.gone?.();
      current = card;
      game.changed();
      return true;
    },

    close,

    /** The member has said yes. What follows may bring up a card of its own. */
    agree(): void {
      const card = current;
      close();
      card?.agreed?.();
    },
  };
}
