import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { excerpt } from '../core/base/text';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { avatarHTML } from '../shell/members/avatar';
import { isMutual } from '../shell/members/follow-state';
import { ui } from '../shell/state/ui';

const SHOWN = 12;
const LONGEST_NAME = 5;

/** The members whom the account follows, above the feed. */
export function followStrip(): Markup | false {
  const followed = (API.isRemote() ? ui.following : Store.get().following) ?? [];
  const uids = followed.filter((uid) => uid && !sameUid(uid, 'me'));
  return (
    uids.length > 0 &&
    html`
      <div class="follow-strip">
        <div class="follow-head">我的关注<button type="button" ${act('following')}>全部${icon('chevronRight')}</button></div>
        <div class="follow-scroll">${uids.slice(0, SHOWN).map(followCell)}</div>
      </div>`
  );
}

/** Who is a mere number yet comes into the strip with the next list of the followed. */
function followCell(uid: string): Markup | false {
  const user = Store.knownUser(uid);
  const name = user?.name ?? '';
  return (
    name !== '' &&
    html`
      <button type="button" class="follow-cell" ${act('open-user', uid)}>
        <span class="follow-av">${avatarHTML(user)}</span>
        ${isMutual(uid, user) && html`<span class="friend-tick">好友</span>`}
        <b>${excerpt(name, LONGEST_NAME)}</b>
      </button>`
  );
}
