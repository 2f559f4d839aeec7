import { sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { readUser } from '../../core/readers/read-user';
import type { User } from '../../core/records';
import type { ServerEvents } from '../../core/server/event-stream';
import { sentFields } from '../../core/server/sent-fields';
import { signedBy } from '../members/identity-snapshots';
import { updateUser } from '../members/known-users';
import { renderQuietly } from '../page/render';

/** Another member has a new name, picture or badge. */
export const onProfile: ServerEvents['onProfile'] = (sent) => {
  const user = readUser(sent);
  if (!user?.uid || user.uid === 'me') return;
  // An empty name is no name; an empty picture is one that was taken off.
  const { name, code, ...others } = user;
  updateUser(user.uid, { ...others, ...(name && { name }), ...(code && { code }) });
  renameAuthor(user.uid, user);
  Store.save();
  renderQuietly();
};

/** Posts, comments and messages keep their author as they were when written. */
function renameAuthor(uid: string, user: User): void {
  const look = {
    ...(user.name && { name: user.name }),
    ...sentFields(user, ['avatar', 'photo']),
  };
  for (const written of signedBy(uid)) Object.assign(written, look);
  const messages = Store.get().chats.flatMap((chat) => chat.messages);
  for (const message of messages) if (sameUid(message.uid, uid)) Object.assign(message, look);
}
