import { API } from '../core/api';
import { G } from '../core/base/app';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { topics } from '../core/rules/vocabulary';
import { mailButton } from '../shell/frame/mail-button';
import { birthdayBanner } from '../shell/news/birthday-banner';
import { hasFailed, LISTS } from '../shell/page/failed-lists';
import { failedHTML } from '../shell/page/source';
import { ui } from '../shell/state/ui';
import { cards } from './cards';
import { checkinBar } from './checkin-bar';
import { communityFeedPosts } from './feed';
import { followStrip } from './follow-strip';
import { topicClass } from './topic-class';

export function renderCommunity(): Markup {
  return html`
    <div class="page is-tab">
      <header class="page-head">
        <div><span class="kicker">岚汐 · 云岫流光</span><h1>社区</h1></div>
        <div class="head-acts">
          ${mailButton()}
          <button type="button" class="head-link" ${act('following')}>关注</button>
          ${
            ui.guest
              ? html`<button type="button" class="head-link login" ${act('guest-login')}>登录</button>`
              : html`<button type="button" class="icon-btn" ${act('go-compose')} aria-label="发布帖子">${icon('edit')}</button>`
          }
        </div>
      </header>
      <div class="scroll comm-scroll">
        ${birthdayBanner('今天发帖会带上生日标识 · 点这里进入生日系统', 'comm-bday')}
        ${PROMOS}
        ${G.SV?.card?.()}
        ${ui.forceUpdate && updateCard()}
        <div class="comm-tools">
          ${TOOLS}
          <section class="comm-flowers">
            <h2>小花赞赏</h2>
            <button type="button" class="flower-entry" ${act('flowers')}>
              <span class="entry-ico">❀</span>
              <span class="row-main"><b>小花赞赏<span> · 每日任务</span></b><small>签到、发帖、邀请都能领花；给喜欢的帖子投 1–2 朵，给好友赠送 1–5 朵（同一好友每天最多 5 朵）</small></span>
              <span class="row-val">${Store.get().me.flowers ?? 0} 朵</span>${icon('chevronRight', 'chev')}
            </button>
          </section>
          <section class="comm-checkin"><h2>签到栏</h2>${checkinBar()}</section>
        </div>
        ${KEEPSAKES}
        <section class="comm-feed">
          <div class="feed-head">
            <h2>二创帖子</h2>
            <div id="topicRow" class="topic-row">${topics().map(topicChip)}</div>
          </div>
          ${!ui.guest && followStrip()}
          ${feedHTML()}
        </section>
      </div>
    </div>`;
}

const PROMOS = html`
  <div class="comm-promos" aria-label="云岫流光">
    <div class="comm-promo comm-welcome comm-dream">
      <span class="eyebrow">CLOUD DRIFT · 2026</span><b>云岫流光</b>
      <small>把日常写成一首歌，和芷歌一起住进小屋。</small>
      <div class="promo-acts">
        <button type="button" class="btn" ${act('open-zhiri')}>进入芷歌的小屋</button>
        <button type="button" class="btn ghost" ${act('open-sv-board')}>去澄音榜</button>
      </div>
    </div>
  </div>`;

function updateCard(): Markup {
  return html`
    <div class="comm-update">
      <b>当前版本过低，必须更新</b>
      <p>更新前只能浏览社区，不能聊天、发帖、点赞或进入其他页面。</p>
      <button type="button" class="btn btn-primary" ${act('force-update')}>去更新到 v${ui.forceVersion || '最新版'}</button>
    </div>`;
}

const TOOLS = html`
  <section class="comm-links">
    <h2>社区工具栏</h2>
    <button type="button" class="tool-entry" ${act('tools')}>
      ${icon('link')}
      <span class="row-main"><b>檀芷歌官方与粉丝二创工具</b><small>演唱会工具 · 檀芷歌小屋</small></span>${icon('chevronRight', 'chev')}
    </button>
  </section>`;

const KEEPSAKES = html`
  <button type="button" class="concert-card" ${act('concert-finale')} aria-label="查看檀芷歌演唱会收官寄语">
    <span class="eyebrow">THANK YOU · 收官</span><b>檀芷歌演唱会<wbr>收官</b><small>谢谢你来，明年再见。</small><span class="go">查看收官寄语 ›</span>
    <img src="concert-finale.jpg" alt="檀芷歌 2026 无限澄音演唱会收官海报">
  </button>
  <button type="button" class="concert-card thanks-entry" ${act('thanks')} aria-label="进入感谢有你纪念页">
    <span class="eyebrow">THANK YOU · 2026</span><b>感谢有你</b><small>写给每个支持<span>檀芷歌<wbr>二创的人。</span></small><span class="go">进入纪念页 ›</span>
    <img src="thanks-thumb.jpg" alt="感谢有你纪念页">
  </button>`;

function topicChip(topic: string): Markup {
  const isShown = topic === ui.topic;
  return html`<button type="button" class="chip topic ${topicClass(topic)} ${isShown ? 'active' : 'plain'}" ${act('topic', topic)}${attr('aria-pressed', String(isShown))}>${topic}</button>`;
}

function feedHTML(): Markup {
  const posts = communityFeedPosts();
  return html`
    <div class="feed" data-list="feed">${cards(posts)}</div>
    ${
      posts.length
        ? html`<div class="load-more">${feedFoot()}</div>`
        : isAwaitingPosts()
          ? hasFailed('posts')
            ? failedHTML(LISTS, '帖子没有加载出来')
            : POSTS_COMING
          : html`<div class="empty">${icon('compass')}这个话题下还没有帖子${mayHaveOlder() && feedFoot()}</div>`
    }`;
}

/** With the first page it becomes known whether there are more. */
function isAwaitingPosts(): boolean {
  return API.isRemote() && !Store.get().posts.length && ui.postsHasMore === undefined;
}

export const POSTS_COMING = html`
  <div class="feed-wait" role="status" aria-label="正在读取帖子">
    ${[1, 2].map(() => html`<div><div class="post-head"><i class="skel avatar"></i><span class="row-main"><i class="skel"></i><i class="skel"></i></span></div><i class="skel"></i></div>`)}
  </div>`;

/** Of a topic that nobody has written on lately. */
function mayHaveOlder(): boolean {
  return API.isRemote() && ui.postsHasMore !== false;
}

function feedFoot(): Markup | string {
  if (!API.isRemote()) return '— 已显示全部 —';
  if (ui.postsHasMore === false) return '— 已加载全部 —';
  const isLoading = ui.postsLoadingMore ?? false;
  return html`<button type="button" class="btn quiet load-more-btn" ${act('community-more')}${attr('disabled', isLoading)}>${isLoading ? '正在加载更早帖子…' : '加载更早帖子'}</button>`;
}
