import { G } from '../base/app';
import type { Chat, Settings } from '../records';

type Choice = NonNullable<Settings['chatChoices']>[string];

/**
 * Pinning and muting belong to the member on this device; the server's list of chats does not know
 * of them. They are kept beside the chats and laid over every list that arrives.
 */
export function withChatChoices<T extends Pick<Chat, 'id' | 'pinned' | 'muted'>>(chat: T): T {
  const choices = settings()?.chatChoices;
  if (!choices || !Object.hasOwn(choices, chat.id)) return chat;
  return { ...chat, ...choices[chat.id] };
}

/** Applies the choice to the chat at once and remembers it. The caller saves. */
export function chooseForChat(chat: Chat, choice: Choice): void {
  Object.assign(chat, choice);
  const kept = settings();
  if (!kept) return;
  kept.chatChoices = {
    ...kept.chatChoices,
    [chat.id]: { ...kept.chatChoices?.[chat.id], ...choice },
  };
}

function settings(): Settings | undefined {
  return G.Store?.get().settings;
}
