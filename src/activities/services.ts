/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Markup } from '../core/markup/html';

declare module '../core/base/app' {
  interface App {
    Quiz?: {
      /** Opens the challenge quiz, with an invitation when one is given. */
      open?(invitation?: string): void;
      /** Asks first when a run would be lost. */
      close?(): void;
      isOpen?(): boolean;
      ready?: boolean;
    };
    Travel?: {
      open?(): void;
      close?(): void;
      isOpen?(): boolean;
      /** A card that leads to the journey, for any page; none before its room has been fetched. */
      cardHTML?(): Markup;
      ready?: boolean;
    };
    Mental?: {
      ready?: boolean;
      /** The zone's home, at one of its sections or on the self-check when that is asked for. */
      open?(kind?: string): void;
      /** The letters alone, on the tab "write", "inbox" or "mine". */
      openLetters?(options?: { tab?: string } | string): void;
      close?(): void;
      isOpen?(): boolean;
      /** An invitation to the zone for other pages. */
      cardHTML?(): Markup;
      refreshUnread?(): Promise<unknown>;
      /** Letters of strangers that wait to be read. */
      unreadCount?(): number;
    };
  }
}
