import { Store } from '../core/document/store';
import type { Chat, Message } from '../core/records';

/** The server names no members, but whoever has written or joined, and not left since, is one. */
export function isKnownMember({ memberIds, owner, messages }: Chat, uid: string): boolean {
  if (memberIds?.includes(uid) || owner === uid) return true;
  const { name = '' } = Store.user(uid);
  const isAbout = (message: Message): boolean =>
    message.uid === 'sys' ? tellsOf(message.text, name) : message.uid === uid;
  const last = messages.findLast(isAbout);
  return last !== undefined && !(last.uid === 'sys' && /退出\S*$/.test(last.text));
}

/** "甲、乙 加入了群聊": several who are invited together join in one line. */
function tellsOf(line: string, name: string): boolean {
  const names = line.replace(/ \S*$/, '');
  return `、${names}、`.includes(`、${name}、`);
}
