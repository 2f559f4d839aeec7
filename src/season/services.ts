/** What this room offers to the floors below it, and to rooms that it knows itself. */
declare module '../core/app' {
  interface App {
    SV?: {
      isOpen?(): boolean;
      close?(): void;
      resume?(): void;
      listenPlaying?(): boolean;
    };
  }
}

export {};
