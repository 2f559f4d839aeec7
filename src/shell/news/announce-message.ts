import { G } from '../../core/base/app';
import type { Chat, Message } from '../../core/records';

/**
 * Tells the member of a message in a chat they are not looking at. The pushed event and the polls may
 * each bring it; by its key it is announced once.
 */
export function announceMessage(chat: Chat, message: Message): void {
  const { id, clientId, ts } = message;
  G.notifyNew?.(chat, message.text || nameOfContent(message), id || clientId || ts);
}

function nameOfContent({ sticker, image, audio }: Message): string {
  if (sticker) return '[动画表情]';
  if (image) return '[图片]';
  return audio ? '[语音]' : '[视频]';
}
