import { API } from '../../core/api';
import { record, text, texts } from '../../core/base/read';
import { readChatChoices } from '../../core/document/read-document';
import { Store } from '../../core/document/store';
import { time } from '../../core/readers/read-fields';
import { farewells } from '../state/belongings';
import { ownRecord } from '../state/own-record';

/**
 * No server knows a member's favourites, which chats are pinned or muted, how far they have read the
 * community, and whose invitations they have in hand. All this waits on the phone for them while nobody or
 * somebody else is signed in.
 */
const kept = ownRecord({
  key: 'qnl.onlyHere',
  read(stored) {
    const { favs, chatChoices, communityReadAt, ...invitations } = record(stored);
    return {
      favs: texts(favs),
      chatChoices: readChatChoices(chatChoices) ?? {},
      communityReadAt: time(communityReadAt),
      quizInvite: text(invitations.quizInvite),
      quizInviteDay: text(invitations.quizInviteDay),
      inviteFrom: text(invitations.inviteFrom),
    };
  },
});

farewells.push(() => {
  const stored = Store.get();
  const { me, settings, quizInvite = '', quizInviteDay = '', inviteFrom = '' } = stored;
  // An invitation that a guest has opened is for the account that they sign in to.
  if (!me.uid || !API.isRemote()) return;
  const { chatChoices = {}, communityReadAt = 0 } = settings;
  const invitations = { quizInvite, quizInviteDay, inviteFrom };
  kept.save({ favs: me.favs ?? [], chatChoices, communityReadAt, ...invitations });
  delete settings.communityReadAt;
  for (const name of Object.keys(invitations)) Reflect.deleteProperty(stored, name);
});

export function bringBackWhatIsOnlyHere(): void {
  const stored = Store.get();
  const { me, settings } = stored;
  const { favs, chatChoices, communityReadAt, quizInvite, quizInviteDay, inviteFrom } = kept.get();
  me.favs ??= favs;
  settings.chatChoices ??= chatChoices;
  settings.communityReadAt ||= communityReadAt;
  stored.inviteFrom ||= inviteFrom;
  if (!stored.quizInvite) Object.assign(stored, { quizInvite, quizInviteDay });
}
