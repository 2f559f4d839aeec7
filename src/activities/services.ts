/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Markup } from '../core/html';

declare module '../core/app' {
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
      /** Letters of strangers that wait to be read. */
      unreadCount?(): number;
    };
  }
}
