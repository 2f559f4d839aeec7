import { blankChat, blankMessage } from '../base/blank';
import { cut, genCode } from '../base/text';
import type { Chat, Message } from '../records';
import { save, stored } from './document';
import { user } from './store-members';

export function findChat(id: string | null): Chat | null {
  return stored().chats.find((chat) => chat.id === id) ?? null;
}

export function appendMessage(chatId: string, message: Message): Message | null {
  const chat = findChat(chatId);
  if (!chat) return null;
  chat.messages.push(message);
  chat.updatedAt = message.ts || Date.now();
  save();
  return message;
}

/** The number on the tab. Muted chats only show a dot. */
export function unreadTotal(): number {
  return unreadOf((chat) => !chat.muted);
}

export function unreadMutedTotal(): number {
  return unreadOf((chat) => chat.muted);
}

function unreadOf(counts: (chat: Chat) => boolean): number {
  return stored()
    .chats.filter(counts)
    .reduce((sum, chat) => sum + chat.unread, 0);
}

/** The chat with a member of the demonstration, begun when there is none. */
export function ensureDirect(uid: string): Chat {
  const known = stored().chats.find((chat) => chat.type === 'direct' && chat.peer === uid);
  return (
    known ??
    begin(
      { id: `d_${uid}`, name: user(uid).name || '用户', peer: uid, avatar: uid },
      '你们已经是好友了，开始聊吧',
    )
  );
}

export function createGroup(name: string, uids: readonly string[]): Chat {
  const members = ['me', ...uids.filter(Boolean)];
  const ownerName = stored().me.name || '我';
  const title = cut(name.trim(), 16) || `${ownerName}的群聊`;
  return begin(
    {
      id: `g_${Date.now().toString(36)}`,
      type: 'group',
      name: title,
      avatar: 'group',
      code: genCode(stored().chats.map((chat) => chat.code)),
      owner: 'me',
      ownerName,
      createdBy: 'me',
      members: members.length,
      memberIds: members,
      membersList: [...members],
      requests: [],
      notice: `群主 ${ownerName} 创建了本群`,
    },
    `${ownerName} 创建了群聊「${title}」`,
  );
}

/** Puts a new chat on top, opened by a line of the system. */
function begin(about: Partial<Chat>, line: string): Chat {
  const now = Date.now();
  const first = { ...blankMessage(), uid: 'sys', text: line, ts: now };
  const chat = { ...blankChat(), ...about, messages: [first], updatedAt: now };
  stored().chats.unshift(chat);
  save();
  return chat;
}
