import { ago } from '../../core/base/time';
import { html, type Markup } from '../../core/markup/html';
import { type IconName, icon } from '../../core/markup/icons';
import { avatarHTML } from '../../shell/members/avatar';
import { nameTag } from '../../shell/members/member-tags';
import { longList } from '../../shell/page/long-list';
import { button } from './card';
import { finder, findField } from './find';
import type { ConsoleModel } from './model';
import { keyOf } from './model';
import type { Account } from './overview';
import { adminReportCardHTML } from './report-card';

/** At a desk a report takes two lines, on a phone it has a row for its buttons. */
const CARD_HEIGHT = { desk: 62, phone: 116 };
const ROW_HEIGHT = 60;

const isAtDesk = (): boolean => innerWidth >= 900;

export function cardHeight(): number {
  return isAtDesk() ? CARD_HEIGHT.desk : CARD_HEIGHT.phone;
}

export function emptyHTML(words: string): Markup {
  return html`<p class="adm-empty">${words}</p>`;
}

function emptyTab(drawing: IconName, words: string): Markup {
  return html`<div class="empty">${icon(drawing)}${words}</div>`;
}

export function reportsTab({ reports }: ConsoleModel): Markup {
  if (!reports.length) return emptyTab('check', '没有待处理举报');
  const fits = finder('reports');
  // The position among all is the key of a report without an id.
  const found = reports
    .map((report, position) => ({ report, position }))
    .filter(({ report: { target, content, reason, byName, typeLabel } }) =>
      fits(target, content, reason, byName, typeLabel),
    );
  const rows = longList(
    'adm-reports',
    found,
    ({ report, position }) => keyOf(report, position),
    ({ report, position }) => adminReportCardHTML(report, position),
    cardHeight(),
  );
  return html`
    ${findField('reports', reports.length, '搜索内容、对象、理由或举报人')}
    ${found.length ? html`<div class="adm-list" data-list="adm-reports">${rows}</div>` : emptyHTML('没有找到相符的举报')}`;
}

export function usersTab({ users }: ConsoleModel): Markup {
  if (!users.length) return emptyTab('users', '没有用户');
  const fits = finder('users');
  const found = users.filter(({ name, code, uid }) => fits(name, code, uid));
  const rows = longList(
    'adm-users',
    found,
    ({ uid }) => uid,
    userRow,
    ROW_HEIGHT,
    isAtDesk() ? 'adm-user' : '',
  );
  return html`
    ${findField('users', users.length, '搜索名字或编号')}
    ${found.length ? html`<div class="adm-list adm-users" data-list="adm-users">${rows}</div>` : emptyHTML('没有找到相符的用户')}`;
}

export function flagHTML(words: string, isBad = false): Markup {
  return html`<span class="${isBad ? 'adm-flag bad' : 'adm-flag'}">${words}</span>`;
}

function userRow(user: Account): Markup {
  const { uid, name, banned, mute, minor, code, posts } = user;
  return html`
    <div class="adm-user">
      ${avatarHTML(user, 'sm')}
      <div>
        <p><b>${name}</b>${nameTag(user)}${banned && flagHTML('已封禁', true)}${mute && flagHTML('禁言中', true)}${minor && flagHTML('未成年人模式')}</p>
        编号 ${code} · 帖子 ${posts ?? 0}
      </div>
      ${button({ words: '处置', action: 'admin-user', id: uid, about: `user ${uid}` })}
    </div>`;
}

export function minorsTab({ users }: ConsoleModel): Markup {
  const minors = users.filter(({ minor }) => minor);
  const rows = longList('adm-minors', minors, ({ uid }) => uid, minorRow, ROW_HEIGHT, 'adm-user');
  return html`
    <h2 class="adm-h">未成年人模式账号 · ${minors.length}<small>重置保护密码必须核对绑定安全邮箱</small></h2>
    ${minors.length ? html`<div class="adm-list adm-users" data-list="adm-minors">${rows}</div>` : emptyHTML('目前没有开启未成年人模式的账号')}
    <p class="hint adm-tip">重置后账号的未成年人模式会暂时关闭，临时 6 位保护密码会写入站内邮箱；监护人重新开启后请立即更换密码。流程与重置登录密码一致：先向绑定安全邮箱生成 6 位验证码，验证通过后才允许重置。</p>`;
}

function minorRow({ uid, name, code, minorSince, minorForced, minorPwdSet }: Account): Markup {
  const pin = minorForced ? '平台强制开启 · 无保护密码' : minorPwdSet ? '已设保护密码' : '未设密码';
  return html`
    <div class="adm-user">
      <i class="adm-minor">未</i>
      <div><p><b>${name}</b></p>编号 ${code} · 开启于 ${ago(minorSince) || '未知'} · ${pin}</div>
      ${
        minorForced
          ? flagHTML('强制模式无需重置密码')
          : minorPwdSet
            ? button({
                words: '重置保护密码',
                action: 'admin-minor-reset',
                id: uid,
                about: `pin ${uid}`,
              })
            : flagHTML('未设密码，无需重置')
      }
    </div>`;
}
