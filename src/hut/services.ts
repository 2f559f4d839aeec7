/** What this room offers to the floors below it, and to rooms that it knows itself. */
declare module '../core/base/app' {
  interface App {
    Zhiri?: {
      enter?(): void;
      /** One pane back; in the room it asks before leaving. */
      back?(): void;
      /** Opens the games. */
      game?(): void;
      stopAudio?(): void;
      resumeAudio?(): void;
      /** Pays into the wallet; the member reads how much and what for. */
      grantCoins?(amount: number, reason?: string): void;
      /** How she addresses the member, and what is in the wallet. */
      info?(): { name: string; coins: number; named: boolean };
      /** From 1 to 7. */
      bondLevel?(): number;
      /** Whether she does not know yet how to address the member. */
      needsName?(): boolean;
      /** The games' layer has closed over the hut. */
      gamesClosed?(): void;
      rerender?(): void;
    };
  }
}

declare global {
  interface Window {
    /** The personality test was asked for before the hut had a name. */
    __qnlPendingMbti?: boolean;
  }
}

export {};
