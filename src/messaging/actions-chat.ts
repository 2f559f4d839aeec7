import { G } from '../core/base/app';
import type { ActionTable } from '../core/markup/act';
import { openSheet } from '../shell/frame/sheet';
import { dmRuleDialog } from './allowance';
import { showEarlier } from './message-rows';
import { openChat } from './open-chat';
import { explainBlocked, openDirectChat } from './open-direct';
import { retryChatMessage } from './retry';
import { sendCurrent } from './send';

/** What the chat screen offers, and the ways to it. */
export const chatActions = {
  'open-chat': { run: (id) => openChat(id) },
  'open-chat-direct': { run: (id) => openDirectChat(id) },
  'dm-blocked': { run: (id) => explainBlocked(id) },
  'dm-rule': { run: () => dmRuleDialog() },
  'load-earlier': { run: () => showEarlier() },
  'msg-more': { run: () => offerMedia() },
  emoji: { run: () => G.openStickerPanel?.('chat') },
  send: { run: () => sendCurrent() },
  'retry-msg': {
    run: (_, control) => {
      const { chat = '', ts = '' } = control?.dataset ?? {};
      void retryChatMessage(chat, ts);
    },
  },
} satisfies ActionTable;

function offerMedia(): void {
  openSheet({
    items: [{ label: '图片 / 视频', icon: 'image', onClick: () => G.pickChatMedia?.() }],
  });
}

type Table = typeof chatActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
