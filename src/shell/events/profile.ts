import { bareUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { readUser } from '../../core/readers/read-user';
import type { Message, Person, User } from '../../core/records';
import type { ServerEvents } from '../../core/server/event-stream';
import { sentFields } from '../../core/server/sent-fields';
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
  const author = bareUid(uid);
  const rename = (written: Person | Message): void => {
    if (bareUid(written.uid) === author) Object.assign(written, look);
  };
  for (const post of Store.allPosts()) {
    // An anonymous post keeps its mask.
    if (!post.anon) rename(post);
    post.comments.forEach(rename);
  }
  for (const chat of Store.get().chats) chat.messages.forEach(rename);
}
