/** What this room offers to the floors below it, and to rooms that it knows itself. */
interface GameMusic {
  pauseForBackground?(): void;
  resumeForBackground?(): void;
}

interface GamesHub extends GameMusic {
  open?(): void;
  isOpen?(): boolean;
  /** What the day's games of gomoku have earned and not yet paid out. */
  coinPending?(): { pending: number; claimedToday: number; gamesToday: number };
  /** Pays it into the hut's wallet. */
  claimCoins?(amount: number): Payment | Promise<Payment>;
}

interface ChessGame extends GameMusic {
  /** Whether the game itself has been fetched. */
  ready: boolean;
  /** `onClose` is told once, when the member leaves the game. */
  open(options?: { onClose?: () => void }): void;
  close(): void;
  isOpen(): boolean;
  /** For checks of a built app. */
  _test?(): object;
}

interface Payment {
  ok: boolean;
  gain?: number;
  error?: string;
}

declare module '../core/app' {
  interface App {
    Games?: GamesHub;
    Chess?: ChessGame;
    Mine?: GameMusic;
    Jungle?: GameMusic;
  }
}

export {};
