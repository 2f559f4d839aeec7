import { record, texts } from '../core/read';
import { readChatChoices } from '../core/read-document';
import { Store } from '../core/store';
import { farewells } from './leave-account';
import { ownRecord } from './own-record';

/**
 * Favourites, and which chats are pinned or muted, are known to no server. They wait on the phone for their
 * member while nobody or somebody else is signed in.
 */
const kept = ownRecord({
  key: 'qnl.onlyHere',
  read(stored) {
    const { favs, chatChoices } = record(stored);
    return { favs: texts(favs), chatChoices: readChatChoices(chatChoices) ?? {} };
  },
});

farewells.push(() => {
  const { me, settings } = Store.get();
  if (me.uid) kept.save({ favs: me.favs ?? [], chatChoices: settings.chatChoices ?? {} });
});

/** Whoever has only signed in anew still has them. */
export function bringBackWhatIsOnlyHere(): void {
  const { me, settings } = Store.get();
  const { favs, chatChoices } = kept.get();
  me.favs ??= favs;
  settings.chatChoices ??= chatChoices;
}
