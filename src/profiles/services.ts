/** What this room offers to the floors below it, and to rooms that it knows itself. */
declare module '../core/base/app' {
  interface App {
    /** Brings a member's page up to date, once the pages of members have been fetched. */
    learnMember?(uid: string): Promise<void>;
    /** Takes off the equipped avatar frame and title of the account. */
    clearDecor?(): void;
    /** The panel of avatar frames and titles. */
    Frames?: {
      /** Without a tab where it was left. */
      open?(tab?: 'frame' | 'title'): void;
      close?(): void;
      isOpen?(): boolean;
      /** Whether the panel has been fetched. */
      readonly ready?: boolean;
    };
    /** Every frame counts as unlocked; off in shipped builds. */
    TEST_ALL_FRAMES?: boolean;
  }
}

export {};
