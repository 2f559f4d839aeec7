/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Chat, Message } from '../core/records';

declare module '../core/base/app' {
  interface App {
    /** Notice, sound and toast for a message; each chat and key once. */
    notifyNew?(chat: Chat, text: string, key: string | number): void;
    nativeNotify?(title: string, body: string): void;
    clearNativeNotify?(): void;
    /** One read mark for the chat, 1,500 ms after the last call. */
    markChatReadSoon?(chatId: string): void;
    /** What the open chat lacks of its past, because it was never opened or the phone slept long. */
    fetchMissingHistory?(): void;
    /** The same after a time without events, when any message may be missing. */
    checkHistory?(): void;
    /** What the open page of requests to join lacks. */
    fetchNewRequests?(): void;
    /** Messages that were on their way when the app ended can be sent again. */
    recoverSendingMessages?(): void;

    /** Takes the words of those that have arrived after all out of the field of their chat. */
    takeArrivedWords?(chatId: string, failed: readonly Message[]): void;

    /** Sends a picture or film, chosen by the member, to the open chat. */
    pickChatMedia?(): void;
    /** The list of chats has come anew: whoever sees them sees it. */
    showChats?(): void;

    /** The sheet of emoji and stickers, for the open chat or the comment that is being written. */
    openStickerPanel?(mode: 'chat' | 'comment'): void;

    /** Takes over the server's list of mails, and says how many have come. */
    applyMails?(sent: unknown): number;
  }
}
