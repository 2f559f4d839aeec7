import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import type { Chat } from '../core/records';

export function isGroupOwner(chat: Pick<Chat, 'type' | 'owner' | 'createdBy'>): boolean {
  return chat.type === 'group' && sameUid(chat.owner || chat.createdBy, 'me');
}

/** The owner's name under the title of the chat. */
export function groupOwnerName(chat: Chat): string {
  const { id, owner, createdBy, ownerName, createdByName } = chat;
  if (sameUid(owner, 'me') || sameUid(createdBy, 'me')) return Store.get().me.name || '我';
  if (ownerName) return ownerName;
  const uid = owner || createdBy;
  const known = uid && uid !== 'official' ? Store.user(uid).name : '';
  return known || createdByName || (id.startsWith('u_') ? '我' : '群主');
}
