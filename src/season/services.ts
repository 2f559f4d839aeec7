/** What this room offers to the floors below it, and to rooms that it knows itself. */
declare module '../core/app' {
  interface App {
    SV?: {
      isOpen?(): boolean;
      close?(): void;
      resume?(): void;
      /** The radio can be heard. */
      listenPlaying?(): boolean;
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
