import { G } from '../../core/base/app';
import { idMap } from '../../core/base/id-map';
import { Store } from '../../core/document/store';
import type { LiveEntry, Post } from '../../core/records';
import { belongings } from '../../shell/state/belongings';
import type { Compose } from '../../shell/state/compose';
import { isUnchanged } from './record';

/** What this run of the app is publishing, or failed to. The files in it end with the run. */
export interface PublishJob {
  readonly postId: string;
  readonly text: string;
  /** The composer as it was, with the picked files. */
  readonly c: Compose;
  /** The member whose post it is. */
  readonly uid: string;
  /** Aborted when the post is given up. A retry gets a new one. */
  control: AbortController;
  cancel(): void;
  /** Its words and files as they went back into the composer when it was given up. */
  takenBack?: Readonly<Compose>;

  /** What is on the server already and need not go up again. */
  videoUrl?: string;
  audioUrl?: string;
  mediaUrls?: string[];
  live?: LiveEntry[];
  /** How many motion photos go out as stills. */
  failedClips?: number;
}

export const publishJobs: Record<string, PublishJob> = idMap();
G._publishJobs = publishJobs;

/** The post's job, or a new one. Ready to run in both cases. */
export function jobOf({ id }: Post, text: string, c: Compose): PublishJob {
  const job: PublishJob = publishJobs[id] ?? {
    postId: id,
    text,
    c,
    uid: Store.get().me.uid ?? '',
    control: new AbortController(),
    cancel() {
      this.control.abort();
    },
  };
  if (job.control.signal.aborted) job.control = new AbortController();
  publishJobs[id] = job;
  return job;
}

/** Also when its member has signed out: the job must not speak for the next one. */
export function isGivenUp({ control, uid }: PublishJob): boolean {
  return control.signal.aborted || uid !== (Store.get().me.uid ?? '');
}

/** Between two steps: a post that was given up takes no further one. */
export function goOn(job: PublishJob): void {
  if (isGivenUp(job)) throw new Error('publish-job: given up');
}

let givenUp: { clientId: string; compose: Readonly<Compose> } | null = null;

/** The server may have the post by now, or still get it. */
export function noteGivenUp(clientId: string, compose: Readonly<Compose>): void {
  givenUp = { clientId, compose };
}

/** Whoever sends the same again means the same post: by its former name the server keeps one. */
export function formerClientId(compose: Compose): string | null {
  const former = givenUp;
  givenUp = null;
  return former && isUnchanged(compose, former.compose) ? former.clientId : null;
}

belongings.push(() => {
  givenUp = null;
  for (const [id, job] of Object.entries(publishJobs)) {
    job.cancel();
    delete publishJobs[id];
  }
});
