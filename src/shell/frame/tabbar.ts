import { sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { act } from '../../core/markup/act';
import { byId } from '../../core/markup/dom';
import { attr, html, type Markup, NOTHING } from '../../core/markup/html';
import { type IconName, icon } from '../../core/markup/icons';
import { paint } from '../../core/markup/paint';
import type { Comment, Post } from '../../core/records';
import { communityReadAt } from '../state/community-read';
import { pageOf } from '../state/pages';
import { currentTheme } from '../state/theme';
import { ui } from '../state/ui';
import type { Tab } from '../state/views';
import { isPageCovered } from './layers';

interface TabItem {
  key: Tab;
  label: string;
  icon: IconName;
  center?: boolean;
}

function buildTabs(): TabItem[] {
  return [
    { key: 'messages', label: '消息', icon: 'message' },
    { key: 'community', label: '社区', icon: 'compass' },
    currentTheme() === 'sonavel'
      ? { key: 'activity', label: '互动', icon: 'spark', center: true }
      : { key: 'compose', label: '发帖', icon: 'plus', center: true },
    { key: 'profile', label: '我的', icon: 'user' },
    { key: 'support', label: '福利', icon: 'gift' },
  ];
}

export function renderTabbar(): void {
  const bar = byId('tabbar');
  if (!bar) return;
  bar.hidden = pageOf(ui.view).hidesTabs === true || isPageCovered();
  if (bar.hidden) return;
  noteSeen();
  paint(bar, tabsHTML());
}

const SEEN_EVERY = 1500;
let seenAt = 0;

/** Whoever has the page of a tab before them sees its news as they come, also without a repaint. */
function noteSeen(): void {
  if (ui.view !== ui.tab || Date.now() - seenAt <= SEEN_EVERY) return;
  seenAt = Date.now();
  pageOf(ui.view).seen?.();
}

export function tabsHTML(): Markup {
  return ui.forceUpdate ? onlyCommunity() : html`${buildTabs().map(tabHTML)}`;
}

function onlyCommunity(): Markup {
  return html`
    <button type="button" class="tab active only" ${act('tab', 'community')}>
      ${icon('compass')}<span>社区（仅浏览）</span>
    </button>`;
}

function tabHTML({ key, label, icon: drawing, center }: TabItem): Markup {
  const isOpen = key === ui.tab;
  const classes = ['tab', center && 'tab-center', isOpen && 'active'].filter(Boolean);
  return html`
    <button type="button" class="${classes.join(' ')}" ${act('tab', key)}${attr('aria-current', isOpen && 'page')}>
      ${center ? html`<span class="fab">${icon(drawing)}</span>` : html`${icon(drawing)}${badge(key)}`}
      <span>${label}</span>
    </button>`;
}

function badge(key: Tab): Markup {
  if (ui.guest) return NOTHING;
  if (key === 'community' && ui.view !== key && hasNews()) return dot('社区有新动态');
  if (key !== 'messages') return NOTHING;
  const unread = Store.unreadTotal();
  if (unread > 0) return html`<span class="tab-badge">${unread > 99 ? '99+' : unread}</span>`;
  return Store.unreadMutedTotal() > 0 ? dot('免打扰会话有新消息') : NOTHING;
}

function dot(label: string): Markup {
  return html`<span class="tab-badge dot" role="img" aria-label="${label}"></span>`;
}

/** Others have written since the community was last read, or somebody likes an own post. */
function hasNews(): boolean {
  const { posts, me } = Store.get();
  const readAt = communityReadAt();
  const isNew = ({ uid, ts }: Post | Comment): boolean =>
    ts > readAt && !(me.uid && sameUid(uid, me.uid));
  return posts.some((post) => post.likeUnread || isNew(post) || post.comments.some(isNew));
}
