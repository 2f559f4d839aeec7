/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Markup } from '../core/html';

declare module '../core/app' {
  interface App {
    Minor?: {
      /** Brings the page in line with the account's minor protection. */
      apply?(): void;
      sync?(): void;
      page?(): Markup;
      /** Whether the account is protected. */
      on?(): boolean;
      /** Whether protection forbids the feature; the member then reads so. */
      guarded?(feature: string): boolean;
    };
    /** Whether minor protection forbids what the label names; the member then reads so. */
    minorBlocked?(label: string): boolean;
  }
}

declare module '../shell/pages' {
  interface PageTools {
    /** Brings the open security centre in line with the stored account. */
    patchSecurity(): void;
  }
}
