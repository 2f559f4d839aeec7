/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Markup } from '../core/markup/html';
import type { Protection } from './minor/record';

declare module '../core/base/app' {
  interface App {
    Minor?: {
      /** Whether the account is protected. */
      on?(): boolean;
      isOn?(): boolean;
      /** What this phone knows of it. */
      state?(): Protection;
      /** Whether protection forbids the feature; the member then reads so. */
      guarded?(feature: string): boolean;
      /** Brings the page in line with the account's protection. */
      apply?(): void;
      /** Asks the server how it stands. */
      sync?(): void;
      page?(): Markup;
      /** Each of these opens its dialog. */
      toggle?(): void;
      exit?(): void;
      change?(): void;
      appeal?(): void;
      forcedNotice?(): void;
    };
    /** Whether minor protection forbids what the label names; the member then reads so. */
    minorBlocked?(label: string): boolean;
  }
}

declare module '../shell/state/pages' {
  interface PageTools {
    /** Brings the open security centre in line with the stored account. */
    patchSecurity(): void;
  }
}
