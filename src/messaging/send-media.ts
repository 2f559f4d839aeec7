import { API } from '../core/api';
import { Store } from '../core/document/store';
import { chooseFile } from '../core/files/choose-file';
import type { Chat, Message } from '../core/records';
import { sameAccount } from '../core/server/connection';
import { isKind } from '../media/pick/file-kinds';
import { mayUseVideo } from '../media/pick/gates';
import { askAboutGif } from '../media/pick/gif-question';
import { readStill, readVideoMeta, videoTrouble } from '../media/pick/read-media';
import { toast, toastError } from '../shell/frame/toast';
import { showBanNotice } from '../shell/news/ban-notice';
import { render } from '../shell/page/render';
import { isOpenChat } from '../shell/state/where';
import { keepFile } from './local-files';
import { contentOf } from './message-content';
import { addBubble, deliver, markFailed } from './outbox';
import { STILL_OPENING, showOwnMessage } from './send';
import { chatOnScreen, currentChat, isTemporary } from './temporary-chat';

const LONGEST_VIDEO = 180.5;

/**
 * Lets the member choose a picture or film for the open chat. That chat gets it, whatever is open by the
 * time that it is ready.
 */
export async function pickChatMedia(): Promise<void> {
  const chatId = chatOnScreen()?.id ?? '';
  if (!chatId) {
    toast('会话不存在');
    return;
  }
  const file = await chooseFile('');
  if (!file) return;
  if (isKind('video', file)) {
    await sendChatVideoFile(chatId, file);
  } else if (!isKind('picture', file)) {
    toast('请选择图片或视频');
  } else if (isKind('gif', file)) {
    askAboutGif({
      moving: '对方看到的是会动的图片。',
      still: '对方看到的是静止图片。',
      keep: () => void sendChatImage(chatId, '', file),
      stop: () => void sendChatStill(chatId, file),
    });
  } else {
    await sendChatStill(chatId, file);
  }
}

async function sendChatStill(chatId: string, file: File): Promise<void> {
  const picture = await readStill(file);
  if (picture) await sendChatImage(chatId, picture);
}

/** Either a still as a data address, or the file of a GIF, which goes as it is. */
async function sendChatImage(chatId: string, picture: string, gif?: File): Promise<void> {
  const chat = currentChat(chatId);
  const { banned, muteUntil = 0 } = Store.get().me;
  if (!chat) {
    toast('会话不存在');
  } else if (isTemporary(chat.id)) {
    toast(STILL_OPENING);
  } else if (banned) {
    showBanNotice();
  } else if (muteUntil > Date.now()) {
    toast('您已被禁言，无法发送信息');
  } else if (!API.isRemote()) {
    toast('图片消息需要连接服务器后使用');
  } else {
    const image = gif ? URL.createObjectURL(gif) : picture;
    const message = addBubble(chat, { image });
    if (gif) keepFile(message.clientId, gif, image);
    toast(gif ? '动图上传中…' : '图片上传中…');
    await send(chat, message, {
      notStored: () => toast('图片未上传，点气泡下方“重试”'),
      notSent: () => toast('图片未发出，点气泡下方“重试”'),
    });
  }
}

async function sendChatVideoFile(chatId: string, file: File): Promise<void> {
  if (!mayUseVideo('视频消息')) return;
  if (!API.isRemote()) {
    toast('视频消息需连接服务器后使用');
    return;
  }
  const isMine = sameAccount();
  const meta = await readVideoMeta(file);
  if (!isMine()) return;
  const chat = currentChat(chatId);
  const trouble = !meta.ok
    ? '无法读取这个视频，请换一个 MP4 文件'
    : videoTrouble(meta, LONGEST_VIDEO, '视频不能超过 3 分钟') || (!chat && '会话不存在');
  if (trouble || !chat) {
    toast(trouble);
    return;
  }
  const video = URL.createObjectURL(file);
  const { name } = Store.get().me;
  const duration = Math.round(meta.duration);
  const message = addBubble(chat, { name, video, duration, uploading: true });
  keepFile(message.clientId, file, video);
  toast('正在上传视频…');
  await send(chat, message, {
    notStored: (error) => toastError(error, '视频上传失败'),
    notSent: (error) =>
      toast(`视频发送失败：${(error instanceof Error && error.message) || '网络不稳定，请重试'}`),
  });
}

type Refusals = Record<'notStored' | 'notSent', (error: unknown) => void>;

async function send(chat: Chat, message: Message, refusals: Refusals): Promise<void> {
  if (isOpenChat(chat)) showOwnMessage();
  try {
    const { content } = await contentOf(chat.id, message);
    show(chat);
    await deliver(chat.id, message, '', content, refusals.notSent);
  } catch (error) {
    if (markFailed(chat.id, message)) refusals.notStored(error);
  }
  show(chat);
}

function show(chat: Chat): void {
  if (isOpenChat(chat)) render();
}
