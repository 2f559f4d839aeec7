import { API } from '../core/api';
import { sameUid } from '../core/base/identity';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { avatarHTML } from '../shell/members/avatar';
import { isBlockedPeer, isFollower, isFollowing } from '../shell/members/follow-state';
import { render } from '../shell/page/render';

const SHOWN = 3;

/** Tells above the chats who has begun to follow the account, and still does. */
export function followNoticeHTML(): Markup | null {
  const all = Store.get().me.followNotices ?? [];
  const notices = all
    .filter(({ uid }) => isFollower(uid) && !isBlockedPeer(uid))
    .slice(-SHOWN)
    .reverse();
  const [newest] = notices;
  if (!newest) return null;
  const { uid } = newest;
  const followsBack = isFollowing(uid);
  const others = notices.length > 1 && html` <span>等 ${notices.length} 人</span>`;
  return html`
    <div class="follow-card" role="button" tabindex="0"${act('open-user', uid)}>
      <span class="stack">${notices.map((notice) => avatarHTML(Store.knownUser(notice.uid) ?? notice))}</span>
      <span class="row-main">
        <b><span>${newest.name || '有人'}</span>${others} 关注了你</b>
        <small>${followsBack ? '你们已经互相关注，可以开始聊天了' : '回关后即可自由私信'}</small>
      </span>
      ${
        followsBack
          ? html`<button type="button" class="btn ghost small"${act('open-chat-direct', uid)}>发消息</button>`
          : html`<button type="button" class="btn ghost small"${act('do-follow', uid)}>回关</button>`
      }
      <button type="button" class="icon-btn"${act('follow-card-close', uid)} aria-label="关闭关注提示">${icon('close')}</button>
    </div>`;
}

/** Without a uid every notice goes. */
export function closeFollowCard(uid: string | null): void {
  const { me } = Store.get();
  me.followNotices = (me.followNotices ?? []).filter((one) => uid && !sameUid(one.uid, uid));
  Store.save();
  // A notice that the server keeps comes back with the next account reply, and can be closed again.
  if (uid && API.isRemote()) API.dismissFollowNotice(uid).catch(() => {});
  render();
}
