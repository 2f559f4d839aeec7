import { API } from '../core/api';
import { mergeChatMessages } from '../core/document/merge-messages';
import { Store } from '../core/document/store';
import { byId } from '../core/markup/dom';
import type { Chat, Message } from '../core/records';
import { lastTouchAt } from '../shell/frame/second-tap';
import { toast } from '../shell/frame/toast';
import { showBanNotice } from '../shell/news/ban-notice';
import { render } from '../shell/page/render';
import { settleList } from '../shell/page/scroll';
import { isOpenChat } from '../shell/state/where';
import { dmRuleDialog, dmState, spendAllowance } from './allowance';
import { chatInputSetText, chatInputValue } from './chat-input';
import { scheduleReply } from './demo-replies';
import { addBubble, deliver, findOutgoing, timeAtEnd } from './outbox';
import { retryChatMessage } from './retry';
import { giveBack } from './returned-words';
import { chatOnScreen, isTemporary } from './temporary-chat';

/** Sends what is written in the open chat. */
export function sendCurrent(): void {
  const chat = chatOnScreen();
  if (!chat) return;
  if (isTemporary(chat.id)) {
    toast(STILL_OPENING);
    return;
  }
  const input = byId('chatInput');
  const text = chatInputValue(input).trim();
  const failed = chat.messages.findLast((one) => one.failed && one.text === text);
  if (!text) {
    if (lastTouchAt() - sentAt > SAME_TAP) toast('请先输入内容');
  } else if (chat.dissolved) {
    toast('该群聊已解散，无法再发送消息');
  } else if (Store.get().me.banned) {
    showBanNotice();
  } else if ((Store.get().me.muteUntil ?? 0) > Date.now()) {
    toast('您已被禁言，无法发送信息');
  } else if (!dmState(chat).ok) {
    dmRuleDialog();
  } else if (failed) {
    sendAgain(chat, failed);
  } else {
    void sendText(chat, text, input);
  }
}

/**
 * Its words had come back to the field. Under its old name it arrives once, whatever got lost before; it
 * stands last, like everything that has just been said.
 */
function sendAgain(chat: Chat, failed: Message): void {
  failed.ts = timeAtEnd(chat);
  chat.messages = mergeChatMessages(chat.messages, []);
  void retryChatMessage(chat.id, failed.ts);
  showOwnMessage();
}

/** A second tap right after the first has sent everything. */
const SAME_TAP = 400;
let sentAt = Number.NEGATIVE_INFINITY;

export const STILL_OPENING = '会话正在建立，请稍等一秒再发送';

async function sendText(chat: Chat, text: string, input: HTMLElement | null): Promise<void> {
  const { id, mutual, dmLimit } = chat;
  const message = addBubble(chat, { text });
  spendAllowance(chat);
  Store.save();
  emptyInput(input);
  showOwnMessage();
  if (!API.isRemote()) {
    if (Store.get().settings.simulate) scheduleReply(chat);
    return;
  }
  if (await deliver(id, message, text)) return;
  const held = findOutgoing(id, message);
  if (!held) return;
  if (mutual === false && held.chat.mutual === false) Object.assign(held.chat, { dmLimit });
  Store.save();
  giveBack(held.chat, text);
  toast('消息未发出，点“重试”可再发一次');
  if (isOpenChat(held.chat)) render();
}

/** The keyboard stays, ready for the next message. */
function emptyInput(input: HTMLElement | null): void {
  if (!input) return;
  // An input method would put back what it has not finished.
  input.blur();
  chatInputSetText(input, '');
  input.focus({ preventScroll: true });
}

/** Whoever writes wants to see it, wherever in the chat they were. */
export function showOwnMessage(): void {
  render();
  settleList(byId('chatScroll'), null);
  sentAt = lastTouchAt();
}

/** The sheet and a message card can both report the same tap. */
let lastStickerSend = { url: '', at: 0 };

export async function sendStickerMessage(
  url: string,
  _name: string,
  animated: boolean,
): Promise<void> {
  const at = lastTouchAt();
  if (lastStickerSend.url === url && at - lastStickerSend.at < SAME_TAP) return;
  lastStickerSend = { url, at };
  const chat = chatOnScreen();
  if (!chat || isTemporary(chat.id)) {
    toast(chat ? STILL_OPENING : '会话不存在');
    return;
  }
  const message = addBubble(chat, { sticker: url, animated });
  showOwnMessage();
  if (await deliver(chat.id, message, '', { sticker: url, animated })) return;
  toast('表情未发出，点重试再发一次');
  render();
}
