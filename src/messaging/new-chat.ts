import { Store } from '../core/document/store';
import { OFFICIAL } from '../core/document/store-members';
import { openSheet } from '../shell/frame/sheet';
import { go } from '../shell/page/navigate';
import { openNewGroup } from './new-group';
import { openChat } from './open-chat';
import { openDirectChat } from './open-direct';
import { openSearch } from './search';

/** The ways to somebody to talk to. */
export function openNewChatMenu(): void {
  openSheet({
    title: '发起新的会话',
    items: [
      { label: '搜索添加码', icon: 'user', onClick: openSearch },
      { label: '发起群聊', icon: 'users', onClick: openNewGroup },
      { label: '我的好友', icon: 'users', onClick: () => go('friends') },
      { label: '联系官方团队', icon: 'shield', onClick: openOfficialChat },
    ],
  });
}

function openOfficialChat(): void {
  const known = Store.get().chats.find((chat) => chat.official);
  if (known) openChat(known.id);
  else openDirectChat(OFFICIAL);
}
