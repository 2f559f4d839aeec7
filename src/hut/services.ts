/** What this room offers to the floors below it, and to rooms that it knows itself. */
declare module '../core/app' {
  interface App {
    Zhiri?: {
      enter?(): void;
      /** One pane back; in the room it asks before leaving. */
      back?(): void;
      stopAudio?(): void;
      resumeAudio?(): void;
      grantCoins?(amount: number, reason: string): void;
    };
  }
}

export {};
