import { API } from '../../core/api';
import { record, text, texts } from '../../core/base/read';
import { isProtected } from '../../safety/minor/gate';
import { toast } from '../../shell/frame/toast';
import { coinDayReset } from '../coins/coin-tasks';
import type { HutMessage } from '../state/record';
import { repaintHut } from '../state/repaint';
import { ensure } from '../state/state';
import { save } from '../state/sync';
import { chatBuyExtra, maybeOfferChatPurchase } from './buy';
import { chatContext } from './context';
import { putWords, writtenWords } from './field';
import { addMessage, timeOfNext, timesSaid } from './messages';
import { showEnd } from './scroll';
import { splitChatReply } from './split-reply';
import { chatRemaining, isUsable, updateStatus } from './status';
import { chatUi, type Spoken } from './ui';
import { returnUnanswered } from './unanswered';

export function sendChat(): void {
  const chat = chatUi();
  const hut = ensure();
  if (chat.sending) return;
  if (isProtected()) {
    toast('未成年人模式下，芷歌 AI 聊天已关闭');
    return;
  }
  const words = writtenWords();
  const image = hut.chatImg;
  if (chat.preparing) toast('图片正在处理，请稍候再发送');
  else if (!words && !image) toast('先写一句想说的话，或者选一张图片');
  else if (!isUsable(chat.status)) toast(chat.status?.reason || '微聊还没有开放');
  else if (!chatRemaining(chat.status)) chatBuyExtra();
  else {
    const message: HutMessage = { r: 'u', text: words, ts: timeOfNext(), ...(image && { image }) };
    const spoken = { message, before: timesSaid(message) };
    addMessage(message);
    coinDayReset(hut).chatCount++;
    hut.chatImg = '';
    putWords('');
    Object.assign(chat, { sending: true, error: '', freshTs: message.ts });
    showEnd();
    save();
    repaintHut();
    void deliver(spoken);
  }
}

async function deliver(spoken: Spoken): Promise<void> {
  const chat = chatUi();
  const hut = ensure();
  const { message } = spoken;
  const { image = '' } = message;
  try {
    const context = chatContext();
    const isReachable = await API.ensureReachable();
    // Another account's talk would have her hear it from somebody else.
    if (chatUi() !== chat) return;
    if (!isReachable) {
      throw new Error(
        '当前网络连接不稳定，暂时连不上服务器。可以切换一下 Wi-Fi 或移动数据后再发送',
      );
    }
    const reply = record(await API.aiChat(message.text, context, image, hut.chatSearch));
    if (chatUi() !== chat) return;
    if (chat.status) updateStatus(chat.status, reply);
    const stored = text(reply.image);
    const sent = hut.chatMsgs.find((one) => one.ts === message.ts && one.image === image);
    if (image && stored && sent) sent.image = stored;
    const parts = texts(reply.parts);
    showChatReply(parts.length ? parts : splitChatReply(text(reply.reply)));
  } catch (error) {
    if (chatUi() !== chat) return;
    chat.sending = false;
    chat.error = (error instanceof Error && error.message) || '芷歌刚刚走神了，再试一次吧';
    returnUnanswered(spoken);
    save();
    repaintHut();
  }
}

const A_MOMENT = 220;

/** The dots stay a moment longer, so that the words take their place instead of jumping in. */
function showChatReply(pieces: readonly string[]): void {
  const chat = chatUi();
  const parts = pieces.length ? [...pieces] : ['唔，我刚刚走神了一下'];
  setTimeout(() => {
    if (chatUi() !== chat) return;
    const at = timeOfNext();
    addMessage({ r: 'a', text: parts.join('\n'), parts, ts: at });
    Object.assign(chat, { sending: false, freshTs: at });
    save();
    repaintHut();
    maybeOfferChatPurchase();
  }, A_MOMENT);
}
