/** Requests that change what the server says of the account. */
const CHANGES =
  /^\/api\/(birthday|block|checkin|flowers|follow|friends|frames|mails\/claim|mbti|me|profile|security|titles|verify)\b/;

/** The changes that still wait for an answer, and how many there have been in all. */
const running = new Set<Promise<void>>();
let begun = 0;

/** Whatever was sent with `path`, its `answer` may make what is known of the account old. */
export function noteChange(path: string, answer: Promise<unknown>): void {
  if (!CHANGES.test(path)) return;
  begun++;
  const end = answer.then(
    () => void running.delete(end),
    () => void running.delete(end),
  );
  running.add(end);
}

/**
 * Asks for the account. An answer that left the server before a change would undo that on the screen, so
 * it is asked for once more.
 */
export async function askAfterChanges(ask: () => Promise<unknown>): Promise<unknown> {
  for (;;) {
    if (running.size) await Promise.all(running);
    const before = begun;
    const answer = await ask();
    if (begun === before) return answer;
  }
}
