import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { type Child, html, type Markup } from '../core/markup/html';
import { type IconName, icon } from '../core/markup/icons';
import type { Chat } from '../core/records';
import { isFollower, isFollowing } from '../shell/members/follow-state';
import { dmState, isPrivate, isWithBlocked } from './allowance';
import { isPeerMinor, ownWarning, peerWarning, type Warning } from './composer-state';

/** What members should know before they write, above the messages. */
export function chatNoticesHTML(chat: Chat): Markup {
  const allowance = dmState(chat);
  return html`
    ${chat.type === 'group' && chat.notice && groupNotice(chat)}
    ${allowance.show && bar('dm-bar', 'shield', allowance.text, !allowance.ok, wayOut(chat))}
    ${warning('own-bar', ownWarning(Store.get().me))}
    ${isPeerMinor(chat) && bar('minor-bar', 'shield', MINOR)}
    ${warning('peer-bar', peerWarning(chat))}
    ${isPrivate(chat) && helpBar()}
    ${chat.official && bar('official-bar', 'shield', OFFICIAL)}`;
}

const MINOR = html`<b>对方已开启未成年人保护</b>　请关爱未成年人，不诱导、不骚扰、不传播不适合未成年人的内容。`;
const OFFICIAL = html`<b>官方会话</b>　举报、申诉、合作与建议请在此提交，我们会尽快处理并回复。`;

function groupNotice({ id, notice }: Chat): Markup {
  return html`
    <button type="button" class="group-notice notice"${act('notice-detail', id)}>
      ${icon('bell')}<span><b>群公告</b>${notice}</span>
    </button>`;
}

function helpBar(): Markup {
  return html`
    <div class="help-bar notice">
      ${icon('shield')}<span>如遇骚扰，可在对方主页拉黑并举报该用户。</span>
      <button type="button"${act('dm-help')}>使用说明</button>
    </div>`;
}

function warning(name: string, given: Warning | null): Markup | null {
  return given && bar(name, given.icon, given.text, given.blocks);
}

/** What lifts the limit on the spot. */
function wayOut(chat: Chat): Markup | null {
  const { peer } = chat;
  if (isWithBlocked(chat)) {
    return html`<button type="button"${act('unblock-user', peer)}>解除拉黑</button>`;
  }
  if (!isFollower(peer) || isFollowing(peer)) return null;
  return html`<button type="button"${act('do-follow', peer)}>回关</button>`;
}

function bar(
  name: string,
  drawing: IconName,
  words: Child,
  blocks = false,
  button: Markup | null = null,
): Markup {
  return html`<div class="${blocks ? `${name} notice block` : `${name} notice`}">${icon(drawing)}<span>${words}</span>${button}</div>`;
}
