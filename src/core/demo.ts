import type { Fields } from './read';

/**
 * The demonstration has no server: each feature brings answers of its own, which are fetched only there.
 * Pages then need no second branch.
 */
interface DemoRequest {
  method: string;
  /** With its query. */
  path: string;
  body: Fields;
}

export interface Demo {
  /** What the server would reply. To refuse, it throws an error with words for members. */
  answer(request: DemoRequest): unknown;
}

const demos = new Map<string, () => Promise<Demo>>();

/** For every path that begins so. */
export function addDemo(prefix: string, load: () => Promise<Demo>): void {
  demos.set(prefix, load);
}

export function demoFor(path: string): (() => Promise<Demo>) | undefined {
  return [...demos].find(([prefix]) => path.startsWith(prefix))?.[1];
}
