/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { NotifyPermission } from '../shell/state/ui';

declare module '../core/base/app' {
  interface App {
    /** Drops stored posts that carry the old uid "me", once per account. */
    purgeLegacySelfPosts?(): void;
    readPerm?(): NotifyPermission;
    refreshNotifyDiag?(): void;
  }
}
