import { html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import { use } from '../controls';
import { layer } from '../layer';
import { state } from '../state';
import { linkField, rewardRow } from './card';

/** News of an invitation, over the screen. One replaces the other. */
function show(title: string, sign: Markup | string, content: Markup): void {
  state.inviteCard = html`
    <div class="qz-share-mask" data-key="${title}">
      <div class="qz-card" role="dialog" aria-modal="true" aria-label="${title}">
        <i class="qz-sign">${sign}</i>
        <h3>${title}</h3>
        ${content}
      </div>
    </div>`;
  layer.paint();
}

export function closeInviteCard(): void {
  state.inviteCard = null;
  layer.paint();
}

export function showInviteShare(link: string): void {
  if (!link) return;
  show(
    '邀请链接已生成',
    icon('users'),
    html`
      <p>好友点开链接会直接进入岚汐；没装会先看到邀请页，安装完成后点「打开岚汐 · 接受邀请」，双方各增加 1 次答题机会。</p>
      ${linkField(link)}
      ${rewardRow}
      <button type="button" class="btn btn-primary"${use('data-qz-copy-invite', link)}>${icon('link')}复制链接</button>
      <button type="button" class="btn"${use('data-qz-share-invite', link)}>${icon('share')}分享给好友</button>
      <button type="button" class="btn quiet"${use('data-qz', 'close-card')}>稍后再发</button>`,
  );
}

export function showInviteAccepted(words: string): void {
  state.inviteNotice = '';
  show(
    '邀请成功',
    icon('check'),
    html`
      <p>${words}</p>
      ${rewardRow}
      <button type="button" class="btn btn-primary"${use('data-qz', 'close-card')}>知道了</button>`,
  );
}

/** Reasons that stay: another try would meet them again. */
const FINAL = /已经|过期|失效|无效|不能接受自己|不存在|完成过/;

export function showInviteFailed(words: string): void {
  const mayRetry = !FINAL.test(words);
  show(
    '邀请没有成功',
    '!',
    html`
      <p>${words || '请稍后重试'}</p>
      ${mayRetry && html`<button type="button" class="btn btn-primary"${use('data-qz-accept-invite')}>重新接受</button>`}
      <button type="button" class="btn"${use('data-qz', 'close-card')}>知道了</button>`,
  );
}
