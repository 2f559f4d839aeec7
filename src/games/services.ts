/** What this room offers to the floors below it, and to rooms that it knows itself. */
interface GameMusic {
  pauseForBackground?(): void;
  resumeForBackground?(): void;
}

declare module '../core/app' {
  interface App {
    Games?: GameMusic;
    Chess?: GameMusic;
    Mine?: GameMusic;
    Jungle?: GameMusic;
  }
}

export {};
