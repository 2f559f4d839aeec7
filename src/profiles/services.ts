/** What this room offers to the floors below it, and to rooms that it knows itself. */
declare module '../core/app' {
  interface App {
    /** Each asks before it ends what is between the two members. */
    unfollowConfirm?(uid: string): void;
    blockConfirm?(uid: string): void;
    /** Takes off the equipped avatar frame and title of the account. */
    clearDecor?(): void;
    Frames?: {
      /** The panel of avatar frames and titles. */
      open?(tab?: 'frame' | 'title'): void;
    };
    /** Every frame counts as unlocked; off in shipped builds. */
    TEST_ALL_FRAMES?: boolean;
  }
}

export {};
