/** What this room offers to the floors below it, and to rooms that it knows itself. */
interface GameMusic {
  pauseForBackground?(): void;
  resumeForBackground?(): void;
}

interface GamesHub extends GameMusic {
  /** The choice of games. */
  open?(): void;
  /** The levels of gomoku. */
  gomoku?(): void;
  close?(): void;
  isOpen?(): boolean;
  /** The finished games of gomoku, newest first. */
  history?(): readonly unknown[];
  /** What the day's games of gomoku have earned and not yet paid out. */
  coinPending?(): { pending: number; claimedToday: number; gamesToday: number };
  /** Pays it into the hut's wallet. */
  claimCoins?(amount: number): Payment | Promise<Payment>;
}

interface Game extends GameMusic {
  /** `onClose` is told once, when the member leaves the game. */
  open?(options?: { onClose?: () => void }): void;
  close?(): void;
  isOpen?(): boolean;
}

interface ChessGame extends Game {
  open(options?: { onClose?: () => void }): void;
  /** Whether the game itself has been fetched. */
  readonly ready: boolean;
  /** For checks of a built app. */
  _test?(): object | undefined;
}

interface JungleGame extends Game {
  /** Shows a finished game, by its place in the game's own list. */
  showHistoryDetail?(i: number, options?: { onClose?: () => void }): void;
}

interface Payment {
  ok: boolean;
  gain?: number;
  error?: string;
}

declare module '../core/base/app' {
  interface App {
    Games?: GamesHub;
    Chess?: ChessGame;
    Mine?: Game;
    Jungle?: JungleGame;
  }
}

export {};
