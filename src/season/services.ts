/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Markup } from '../core/markup/html';

export type PaneName = 'home' | 'board' | 'listen' | 'mbti';

declare module '../core/base/app' {
  interface App {
    SV?: {
      /** Opens one of the season's screens; its home for any other name. */
      open?(kind: string): void;
      isOpen?(): boolean;
      close?(): void;
      resume?(): void;
      /** The radio can be heard. */
      listenPlaying?(): boolean;
      /** The season's card for the community page. */
      card?(): Markup;
      /** Answers its buttons and keeps its figures current until the page is left. */
      attendCard?(left: AbortSignal): void;
    };
  }
}

/** The radio as the media room and the phone's player know it. */
export interface Radio {
  /** Opens one of the season's screens, such as the personality test ("mbti"). */
  open?(kind: string, options?: { inside?: boolean }): void;
  /** Its main player; none before the first visit. */
  audio?(): HTMLAudioElement | null;
  /** The member wants it to play, whatever the player does at the moment. */
  listenPlaying?(): boolean;
  current?(): { title?: string } | null;
  /** Plays on if the member wants it; whether it plays then. */
  keepAlive?(): boolean;
  resume?(): void;
  close?(): void;
}

declare global {
  interface Window {
    QNL_SV?: Radio;
  }
  interface DocumentEventMap {
    /** The radio has started or stopped. */
    'qnl:listen-state': CustomEvent<{ playing: boolean }>;
  }
}
