import { pageKey } from '../shell/state/page-key';
import { ui } from '../shell/state/ui';
import { pageField } from '../shell/words/page-field';
import { dropWords, setWords, wordsIn } from '../shell/words/words';
import { chatInputSetText, chatInputValue } from './chat-input';

export const chatField = pageField({
  id: 'chatInput',
  read: chatInputValue,
  write: chatInputSetText,
});

/** Under this name the words of a chat wait. */
export function placeOf(chatId: string): string {
  return pageKey({ ...ui, view: 'chat', chatId });
}

/** A chat that was being opened has got its real id: its words go along. */
export function renameChatDraft(from: string, to: string): void {
  const words = wordsIn(placeOf(from));
  if (words === undefined) return;
  setWords(placeOf(to), words);
  dropWords(placeOf(from));
}
