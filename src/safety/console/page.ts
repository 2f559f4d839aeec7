import { API } from '../../core/api';
import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { navBar } from '../../shell/frame/nav-bar';
import { ui } from '../../shell/state/ui';
import { listenTab } from './listen-tab';
import { minorsTab, reportsTab, usersTab } from './lists';
import { adminMailPanelHTML } from './message-form';
import { minorZoneHTML } from './minors/zone-panel';
import { adminModel, type ConsoleModel } from './model';

const TITLE = '管理后台';

export function renderAdmin(): Markup {
  if (!ui.adminAuthed) return gate();
  const refresh = html`<button type="button" class="icon-btn"${act('admin-refresh')} aria-label="刷新">${icon('refresh')}</button>`;
  const body = API.isRemote() && !ui.adminCache ? connecting() : consoleHTML(adminModel());
  return html`<div class="page adm-page">${navBar(TITLE, refresh)}${body}</div>`;
}

function gate(): Markup {
  return html`
    <div class="page adm-page">
      ${navBar(TITLE)}
      <div class="adm-gate"><div class="empty">${icon('shield')}需要管理员口令<button type="button" class="btn btn-primary"${act('admin')}>登录后台</button></div></div>
    </div>`;
}

const FAILED = '后台连接失败';

function troubleWords(): string {
  return ui.adminError.startsWith(FAILED) ? ui.adminError : `${FAILED}：${ui.adminError}`;
}

function connecting(): Markup {
  return html`
    <div class="adm-gate">
      ${
        ui.adminError
          ? html`<div class="empty" role="alert">${icon('alert')}${troubleWords()}<button type="button" class="btn"${act('admin-refresh')}>重新加载</button></div>`
          : html`<div class="empty" role="status"><span class="spin"></span>正在连接后台并同步数据…<small>首次进入需要同步后台数据，弱网下会自动重试</small></div>`
      }
    </div>`;
}

const TABS = {
  reports: reportsTab,
  users: usersTab,
  listen: listenTab,
  minor: minorsTab,
  minorZone: minorZoneHTML,
  broadcast: adminMailPanelHTML,
} as const satisfies Record<string, (model: ConsoleModel) => Markup>;

type TabName = keyof typeof TABS;

function chosenTab(): TabName {
  return Object.hasOwn(TABS, ui.adminTab) ? (ui.adminTab as TabName) : 'reports';
}

function consoleHTML(model: ConsoleModel): Markup {
  const { open, done, posts, users, listenReports } = model;
  const chosen = chosenTab();
  const names: Record<TabName, string> = {
    reports: `举报 ${open}`,
    users: `用户 ${users.length}`,
    listen: `一起听 ${listenReports.filter(({ status }) => status !== 'done').length}`,
    minor: `未成年 ${users.filter(({ minor }) => minor).length}`,
    minorZone: '未成年专区',
    broadcast: '站内消息',
  };
  return html`
    <div class="scroll adm-scroll"><div class="adm">
      <div class="adm-side">
        <div class="adm-tabs" role="tablist">
          ${Object.entries(names).map(
            ([key, name]) =>
              html`<button type="button" role="tab" class="${key === chosen && 'on'}"${attr('aria-selected', String(key === chosen))}${act('admin-tab', key)}>${name}</button>`,
          )}
        </div>
        <div class="adm-stats">
          <span class="${open > 0 && 'hot'}"><b>${open}</b>待处理</span><span><b>${done}</b>已处理</span>
          <span><b>${posts}</b>帖子</span><span><b>${users.length}</b>用户</span>
        </div>
      </div>
      <div class="adm-main">${(chosen !== 'minorZone' || ui.adminError) && note(model.remote)}${TABS[chosen](model)}</div>
    </div></div>`;
}

function note(remote: boolean): Markup {
  if (ui.adminError) {
    return html`
      <p class="adm-note bad" role="alert">${icon('alert')}<span>后台数据同步失败：${ui.adminError}，当前显示上次缓存。</span>
        <button type="button" class="adm-btn bad"${act('admin-refresh')}>重试</button></p>`;
  }
  const words = ui.adminLoading
    ? '正在同步后台最新数据，先显示上次缓存；弱网下会自动重试。'
    : remote
      ? '已连接服务器，处置结果立即下发到对应账号，并同步到站内邮箱。'
      : '本地演示环境：处置仅作用于本机数据。接入服务器后由服务端统一执行。';
  return html`<p class="adm-note">${icon('shield')}<span>${words}</span></p>`;
}
