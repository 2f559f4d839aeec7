/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { NotifyPermission } from '../shell/state/ui';

declare module '../core/base/app' {
  interface App {
    /** Drops stored posts that carry the old uid "me", once per account. */
    purgeLegacySelfPosts?(): void;
    readPerm?(): NotifyPermission;
    refreshNotifyDiag?(): void;
    /** Whether the own profile page names the gender; says so, and takes it back on a failure. */
    setGenderVisible?(visible: boolean): void;
  }
}
