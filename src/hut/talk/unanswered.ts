import type { HutMessage } from '../state/record';
import { ensure } from '../state/state';
import { putWords, writtenWords } from './field';
import { takeHistory, timesSaid } from './messages';
import { chatUi, type Spoken } from './ui';

/**
 * A message without an answer may have reached her all the same. Only the server's talk can tell, so its words
 * go back into the field until that is fetched the next time:
 *
 *   the member says "今天看到了海", and the network breaks    the words stand in the field again
 *   the talk is fetched and has them                       she has heard them: they leave the field
 *   or it does not have them                               they stay, ready to be sent once more
 *
 * When the app has ended before the answer, the message still stands last in the stored talk. If the server does
 * not have it, its words come back into the field only then.
 */
export function returnUnanswered(spoken: Spoken): void {
  chatUi().unanswered = spoken;
  putBack(spoken.message);
}

/** Takes over the server's talk, which tells what has become of words without an answer. */
export function takeTalk(history: readonly HutMessage[]): void {
  const chat = chatUi();
  const { unanswered } = chat;
  const open = unanswered ?? lastOfEarlierRun(history);
  takeHistory(history.map(({ local: _, ...message }) => message));
  chat.unanswered = null;
  if (!open) return;
  const { message, before } = open;
  if (timesSaid(message) > before) takeOut(message);
  // The draft outlives the app, and may have them already.
  else if (!unanswered) putBack(message, writtenWords().startsWith(message.text));
}

/** Words that were here with the server's own time are long known to have been heard. */
function lastOfEarlierRun(history: readonly HutMessage[]): Spoken | null {
  const message = ensure().chatMsgs.at(-1);
  if (message?.r !== 'u' || history.some(({ ts }) => ts === message.ts)) return null;
  return { message, before: timesSaid(message) - 1 };
}

function takeOut({ text: said, image }: HutMessage): void {
  const hut = ensure();
  const words = writtenWords();
  if (!words.startsWith(said)) return;
  if (hut.chatImg === image) hut.chatImg = '';
  putWords(words.slice(said.length).trim());
}

/** Before whatever was written since. */
function putBack({ text: said, image = '' }: HutMessage, isThere = false): void {
  ensure().chatImg ||= image;
  if (!isThere) putWords([said, writtenWords()].filter(Boolean).join('\n'));
}
