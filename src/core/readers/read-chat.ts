import { blankChat, blankMessage } from '../base/blank';
import { sameUid } from '../base/identity';
import { type Fields, flag, isRecord, number, text } from '../base/read';
import type { Chat, JoinRequest, Message } from '../records';
import { isPicture } from '../rules/message-kinds';
import {
  countField,
  type FieldReaders,
  fill,
  fillStored,
  flagField,
  listField,
  nameField,
  nameOf,
  namingTimeField,
  numberField,
  straight,
  textField,
  timeField,
  uidsField,
} from './read-fields';

const MESSAGE: FieldReaders<Message> = {
  id: textField,
  clientId: textField,
  uid: textField,
  mine: flagField,
  name: nameField,
  avatar: countField,
  photo: textField,
  text: textField,
  image: textField,
  sticker: textField,
  // Only a clear yes: a still picture that is shown as a moving one stays empty.
  animated: (value) => value === true,
  video: textField,
  duration: numberField,
  audio: textField,
  audioDuration: numberField,
  // As it came: a recall names the message by it.
  ts: namingTimeField,
  local: flagField,
  failed: flagField,
  uploading: flagField,
  sentAt: timeField,
};

/** A message as the server sends it. One's own is marked "me", whatever the server calls the sender. */
export function readMessage(value: unknown): Message | null {
  if (!isRecord(value)) return null;
  const message = withStraightNames(fill(blankMessage(), value, MESSAGE));
  message.image = picture(value);
  if (sameUid(message.uid, 'me')) message.uid = 'me';
  return message;
}

function readStoredMessage(value: unknown): Message | null {
  if (!isRecord(value)) return null;
  const message = withStraightNames(fillStored(blankMessage(), value, MESSAGE));
  message.image = picture(value);
  return message;
}

/** A message that the server pushes: the event names its sender in other words than lists do. */
export function readPushedMessage(event: Fields): Message {
  return withStraightNames({
    id: text(event.id),
    clientId: text(event.clientId),
    uid: text(event.from),
    name: nameOf(event.fromName) || nameOf(event.name),
    avatar: number(event.fromAvatar),
    photo: text(event.fromPhoto),
    text: text(event.text),
    image: text(event.image),
    sticker: text(event.sticker),
    animated: event.animated === true,
    video: text(event.video),
    duration: number(event.duration),
    audio: text(event.audio),
    audioDuration: number(event.audioDuration),
    ts: number(event.ts) || Date.now(),
  });
}

/** The lines that the server writes into a chat name members. */
function withStraightNames(message: Message): Message {
  if (message.uid === 'sys') message.text = straight(message.text);
  return message;
}

/** Servers name the picture in several ways, and old versions kept it where the text belongs. */
function picture(value: Fields): string {
  const named = text(value.image) || text(value.img) || text(value.url) || text(value.src);
  return named || ([text(value.content), text(value.media)].find(isPicture) ?? '');
}

const CHAT: FieldReaders<Chat> = {
  id: textField,
  type: (value) => (value === 'group' ? 'group' : 'direct'),
  name: nameField,
  avatar: textField,
  peer: textField,
  peerAvatar: countField,
  peerPhoto: textField,
  peerCode: textField,
  peerV: flagField,
  peerMinor: flagField,
  peerMinorForced: flagField,
  peerSecurityScore: numberField,
  peerBanned: flagField,
  official: flagField,
  pinned: flagField,
  muted: flagField,
  unread: countField,
  deleted: flagField,
  dissolved: flagField,
  owner: textField,
  createdBy: textField,
  createdByName: nameField,
  ownerName: nameField,
  code: textField,
  notice: textField,
  members: countField,
  memberIds: uidsField,
  membersList: uidsField,
  requests: listField(readJoinRequest),
  requestCount: countField,
  mutual: flagField,
  dmLimit: numberField,
  updatedAt: timeField,
  messages: listField(readMessage),
  historyPending: flagField,
  historyPendingAt: timeField,
  historyLoaded: flagField,
};

/** A chat of the server's list. A missing count of unread messages means that it did not say. */
export type ServerChat = Omit<Chat, 'unread'> & { unread?: number };

export function readChat(value: unknown): ServerChat | null {
  if (!isRecord(value)) return null;
  const chat: ServerChat = blankChat();
  delete chat.unread;
  fill(chat, value, CHAT);
  return chat.id ? chat : null;
}

const STORED_CHAT = { ...CHAT, messages: listField(readStoredMessage) };

export function readStoredChat(value: unknown): Chat | null {
  if (!isRecord(value)) return null;
  const chat = fillStored(blankChat(), value, STORED_CHAT);
  return chat.id ? chat : null;
}

export function readJoinRequest(value: unknown): JoinRequest | null {
  if (!isRecord(value) || !text(value.uid)) return null;
  return {
    uid: text(value.uid),
    name: nameOf(value.name),
    avatar: number(value.avatar),
    photo: text(value.photo),
    code: text(value.code),
    note: text(value.note),
    mutual: flag(value.mutual),
  };
}
