import type { StoredDocument } from './records';

/** For so long (ms) the page may be busy with it at once: a tap in between is still answered in time. */
const STEP = 8;

/**
 * Makes the text of a document a step a call, chat by chat, since the chats are nearly all of it. The last
 * call gives the text, those before give null.
 */
export function textInSteps({ chats, ...others }: StoredDocument): () => string | null {
  const texts: string[] = [];
  return () => {
    const end = performance.now() + STEP;
    while (texts.length < chats.length) {
      if (performance.now() > end) return null;
      texts.push(JSON.stringify(chats[texts.length]));
    }
    return `{"chats":[${texts.join()}],${JSON.stringify(others).slice(1)}`;
  };
}
