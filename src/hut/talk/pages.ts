import { monthDay } from '../../core/base/time';
import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { clockLabel } from '../day/days';
import { lightNow, paneHTML } from '../parts';
import { ensure } from '../state/state';
import rules from '../texts/chat-rules.json';
import { chatAvatar } from './avatar';
import { buyButton, composerHTML, noAccess } from './composer';
import { messagesHTML } from './messages-view';
import { type ChatStatus, chatRemaining, isUsable } from './status';
import { areRulesOpen, chatUi } from './ui';

/** Whom one can talk with: so far only her. */
export function chatListPage(): Markup {
  const { status } = chatUi();
  return paneHTML(
    { title: '微聊', sub: '和芷歌说说话', back: ['zhiri-phone', '回到手机'] },
    html`
      <div class="scroll zhiri-pane">
        <div class="zhiri-tip">这里是小屋的手机。芷歌会按你写下的称呼叫你，也会记得冰箱和三餐。</div>
        <button type="button" class="zhige-entry zhiri-role"${act('zhiri-chat-list-open')}>${chatAvatar('lg')}<span class="row-main"><b>檀芷歌<i class="tag">AI 角色对话</i></b><small>会听你说话，也会记得你说过的小事</small>${chatStatusHTML(status)}</span><span class="go">${status?.eligible ? '点进去聊 ›' : '查看状态 ›'}</span></button>
        <button type="button" class="zhige-entry zhiri-role" disabled><i class="zhiri-face lg">?</i><span class="row-main"><b>待公布<i class="tag">新角色</i></b><small>还在准备中，之后会在这里出现</small><em class="zhiri-chip">敬请期待</em></span><span class="go">暂未开放</span></button>
        <p class="zhiri-note">每个角色一张卡片。聊天内容会按社区规范检测，违规会被限制或撤销资格。</p>
      </div>`,
  );
}

function chatStatusHTML(status: ChatStatus | null): Markup {
  const isOpen = isUsable(status) && !status?.restricted && chatRemaining(status) > 0;
  return html`<em class="zhiri-chip ${isOpen && 'ok'}">${inShort(status)}</em>`;
}

function inShort(status: ChatStatus | null): string {
  if (!status) return '正在连接';
  if (!status.enabled) return '还没开放';
  if (!status.configured) return '还没配置好';
  if (status.restricted) return '系统限制中';
  if (!status.eligible) return '暂时不可用';
  const left = chatRemaining(status);
  return left ? `今日还能聊 ${left} 次` : '今日次数已用完';
}

export function aiInfoPage(): Markup {
  const { status } = chatUi();
  const rulesOpen = areRulesOpen();
  const usage = status?.usage;
  const rows: [string, string][] = [
    ['当前状态', stateOf(status)],
    ['可用范围', '全体用户'],
    ['今日次数', usage ? `${usage.today} / ${usage.limit}` : '—'],
    ['今日剩余', usage ? `${chatRemaining(status)} 次` : '—'],
    [
      '额外次数',
      status?.extra.bonus ? `+${status.extra.bonus} 次 · 今日有效` : '30 金币可加 15 次',
    ],
  ];
  if (status?.restricted && status.until) {
    rows.push(['限制到', `${monthDay(status.until)} ${clockLabel(status.until)}`]);
  }
  return paneHTML(
    { title: 'AI 聊天', sub: '状态与今日次数', back: ['zhiri-settings', '回到设置'] },
    html`
      <div class="scroll zhiri-pane">
        <div class="zhige-entry zhiri-role">${chatAvatar('lg')}<span class="row-main"><b>檀芷歌</b><small>芷日计划里的 AI 角色。会用你写下的称呼叫你，会记得小屋里的冰箱、三餐和你最近做过的事。</small></span></div>
        <div class="list inset">${rows.map(
          ([name, value], i) =>
            html`<div class="row"><span class="row-main"><b>${name}</b></span><span class="row-val ${i === 0 && status?.eligible && 'lit'}">${value}</span></div>`,
        )}</div>
        ${!chatRemaining(status) && buyButton('用 30 金币加 15 次', 'btn wide')}
        <div class="zhiri-tip"><b>聊天规范</b>${rules.summary}<button type="button"${act('zhiri-chat-rules')}>点击查看详细规范 ›</button></div>
        ${
          status?.eligible
            ? html`<button type="button" class="btn btn-primary wide"${act('zhiri-chat-open')}>进入微聊</button>`
            : html`<p class="zhiri-note"><b>${noAccess(status)}</b><br>你可以联系官方团队了解当前状态。</p>`
        }
      </div>
      ${rulesOpen && chatRulesHTML()}`,
  );
}

function stateOf(status: ChatStatus | null): string {
  if (!status?.enabled) return '芷歌还在准备中';
  if (!status.configured) return '聊天服务还没配置好';
  return status.restricted ? status.reason || '当前被系统限制' : '已向全部用户开放';
}

export function chatPage(): Markup {
  const { from } = chatUi();
  const rulesOpen = areRulesOpen();
  return html`
    <div class="page zhiri-page zhiri-chat-page ${lightNow()}">
      <header class="nav zhiri-talk"><button type="button" class="icon-btn"${act(from === 'list' ? 'zhiri-chat-list' : 'zhiri-phone')} aria-label="返回">${icon('back')}</button>${chatAvatar()}<div><h1>檀芷歌<i class="tag">AI</i></h1><span class="nav-sub">AI 角色对话 · 在小屋里陪你</span></div></header>
      <div class="chat-scroll" id="zhiriChatList">
        <div class="zhiri-lines">${
          (!ensure().chatRulesSkip || rulesOpen) &&
          html`<div class="notice"><b>聊天规范</b>请遵守社区规范，系统会检测聊天内容；违规可能被限制或撤销资格。<button type="button"${act('zhiri-chat-rules')}>详细规范 ›</button></div>`
        }
        ${messagesHTML()}</div>
      </div>
      ${composerHTML()}
      ${rulesOpen && chatRulesHTML()}
    </div>`;
}

/** The rules lie over the page until the member has taken note. */
function chatRulesHTML(): Markup {
  const { title, sections, closing } = rules;
  return html`
    <div class="mask show"${act('zhiri-chat-rules-close')}></div>
    <div class="sheet show zhiri-rules" role="dialog" aria-modal="true" aria-label="${title}">
      <header>${title}<button type="button" class="icon-btn"${act('zhiri-chat-rules-close')} aria-label="关闭">${icon('close')}</button></header>
      <div class="scroll">
        ${sections.map((part) => [
          html`<h3>${part.title}</h3>`,
          part.text.map((words) => html`<p>${words}</p>`),
        ])}
        <p>${closing}</p>
      </div>
      <label><input type="checkbox" id="zhiriRulesSkip"${attr('checked', ensure().chatRulesSkip)}>我不再需要每次看到这个提示</label>
      <button type="button" class="btn btn-primary wide"${act('zhiri-chat-rules-close')}>我已知悉</button>
    </div>`;
}
