import type { Post } from '../core/records';

export interface ReportSubject {
  kind: 'post' | 'comment' | 'msg' | 'chat' | 'user' | 'avatar' | 'birthday_wish' | 'verify';
  targetId: string;
  /** Tells it from others on this phone, where the server knows it by a place in a list that moves. */
  name?: string;
  label: string;
  uid?: string;
  content?: string;
  /** Whoever judges it is no member of the chat. */
  picture?: string;
  hasVideo?: boolean;
}

declare module '../core/base/app' {
  interface App {
    recoverSendingPosts?(): void;
    startPostsPoll?(): void;
    pollCommunity?(): void;
    /** Lets the next feed poll run at once, whatever the spacing. */
    resetPostsPoll?(): void;
    /** The pull has just brought this list: the poll takes its signature and its time. */
    notePostsPulled?(posts: readonly Post[]): void;
    /** By post id: what this run of the app is publishing, or failed to. */
    _publishJobs?: Record<string, unknown>;
  }
}
