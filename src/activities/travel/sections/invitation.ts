/*
 * Draws the block for inviting friends to vote. While sharing is open it shows the link from
 * `state.invite`, how many friends were reached, and the buttons to make and copy a link;
 * afterwards a notice takes the place of all this.
 */
import { Store } from '../../../core/document/store';
import { html, type Markup } from '../../../core/markup/html';
import { shareOff } from '../../../core/rules/deadlines';
import { num } from '../../../season/numbers';
import { use } from '../controls';
import type { Overview } from '../records';
import { state } from '../state';
import { block } from './parts';

const RULES = [
  '链接复制到浏览器直接打开，不用注册或登录',
  '每台设备最多 3 票，投完即止',
  '公开页只提供投票，不参与任务、留言等其他活动',
];

export function inviteHTML({ me }: Overview): Markup {
  // Returns before the invitation is read, so a link made earlier is not shown once sharing is
  // off.
  if (shareOff()) {
    const words = '本轮投票的分享链接已经关闭，不再生成新的邀请链接；人气榜在本页随时可看。';
    return block(
      'tv-invite',
      '邀请同好投票',
      '已关闭',
      html`<p class="tv-sheet tv-off">${words}</p>`,
    );
  }
  const { invite } = state;
  // An invitation in `state` wins even with a count of 0: 0 there and 3 in the overview gives 0.
  // Without one the overview's number counts, and without a member it is 0.
  const count = invite ? invite.count : (me?.inviteCount ?? 0);
  return block(
    'tv-invite',
    '邀请同好投票',
    count > 0 ? `已分享 ${num(count)} 位同好` : '把投票链接发给朋友',
    html`
      <div class="tv-sheet">
        ${Store.get().inviteFrom && html`<p class="tv-from">你来自同好的分享，可直接在浏览器投票</p>`}
        <span class="tv-linkline">${invite?.url || '生成投票链接后可复制'}</span>
        <div class="tv-acts">
          <button type="button" class="btn"${use('data-tv-invite')}>生成投票链接</button>
          ${invite?.url && html`<button type="button" class="btn ghost"${use('data-tv-copy-link')}>复制投票链接</button>`}
        </div>
        <ul class="tv-points">${RULES.map((rule) => html`<li>${rule}</li>`)}</ul>
      </div>`,
  );
}
