import { androidVersionText } from '../../accounts/android-version';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import type { Me } from '../../core/records';
import { riskStates } from './risk';

/** What watches over the account, and what has struck. */
export function matrixHTML(me: Me): Markup {
  const { account, review, deviceFlagged } = riskStates(me);
  const isReviewed = deviceFlagged || review;
  return html`
    <section class="sec-card sec-matrix" aria-hidden="true">
      <div class="sec-matrix-head">SECURITY MATRIX · 安全防护矩阵<span class="sec-badge">LIVE</span></div>
      ${matrixRow('举报风控', 86, '实时监测', { id: 'secMatrixAccount', struck: account && '管控中' })}
      ${matrixRow('设备风控', 74, '实时监测', { id: 'secMatrixDevice', struck: isReviewed && '发帖先审' })}
      ${matrixRow('水军识别', 92, '在线')}
      ${matrixRow('异常内容拦截', 88, '在线')}
      ${matrixRow('申诉复核', 60, '1 次机会')}
    </section>`;
}

function matrixRow(
  label: string,
  fill: number,
  state: string,
  live?: { id: string; struck: string | false },
): Markup {
  const struck = live?.struck;
  return html`
    <div${attr('id', live?.id)}${attr('class', struck && 'warn')}${attr('data-state', live && (struck ? 'warn' : ''))}>
      <span>${label}</span><span class="sec-track" style="--p:${struck ? 100 : fill}%"></span><span>${struck || state}</span>
    </div>`;
}

export function secDeviceCardHTML(me: Me): Markup {
  const { deviceNamed: isRisky } = riskStates(me);
  return html`
    <section id="secDeviceCard" class="sec-device-card${isRisky && ' risk'}" data-device-active="${Number(isRisky)}">
      <i>${icon('shield')}</i>
      <div>
        <b>${isRisky ? '当前设备已被风控' : '当前设备状态正常'}<span class="sec-badge">${isRisky ? '受限' : '正常'}</span></b>
        <small>${
          isRisky
            ? '该设备已命中风险库，注册已被拦截；设备上的关联账号发帖需要先审核。管理员解除限制后立即恢复。'
            : '当前设备未被风控，可正常注册、登录与发帖。'
        }</small>
        <small>${androidVersionText()}</small>
      </div>
    </section>`;
}

const ACCOUNT = {
  banned: {
    title: '当前账号已被封禁',
    text: '发帖、评论与私信都已停用；处罚原因与申诉入口都在下方。',
    badge: '封禁',
  },
  controlled: {
    title: '当前账号已被限制',
    text: '发帖、评论与私信已暂停，需先在下方提交申诉解除限制；受限期间安全分最高 90，解除后自动恢复原分。',
    badge: '受限',
  },
  reviewed: {
    title: '当前账号发帖需先审核',
    text: '由于当前设备命中风险库，发帖需要管理员审核后才能公开；解除设备限制后自动恢复正常。',
    badge: '先审',
  },
  limited: {
    title: '当前账号部分功能受限',
    text: '有几项功能暂时不能用。是哪些、到什么时候、怎么申诉，都写在下方。',
    badge: '受限',
  },
  fine: {
    title: '当前账号状态正常',
    text: '未被账号风控，可正常发帖、评论与私信。',
    badge: '正常',
  },
} as const;

function gravest(me: Me): keyof typeof ACCOUNT {
  const { account, review, limited } = riskStates(me);
  if (me.banned) return 'banned';
  if (account) return 'controlled';
  if (review) return 'reviewed';
  return limited ? 'limited' : 'fine';
}

export function secAccountCardHTML(me: Me): Markup {
  const { account, review } = riskStates(me);
  const state = gravest(me);
  const { title, text, badge } = ACCOUNT[state];
  return html`
    <section id="secAccountCard" class="sec-device-card account${account && ' risk'}" data-account-risk="${Number(account)}" data-device-review="${Number(review)}">
      <i>${icon('user')}</i>
      <div>
        <b>${title}<span class="sec-badge${state !== 'fine' && ' pending'}">${badge}</span></b>
        <small>${text}</small>
      </div>
    </section>`;
}

/** One bar for each thing that holds the member back now; nothing while there is none. */
export function secRiskStatusHTML(me: Me): Markup {
  const { account, review, deviceFlagged, muted } = riskStates(me);
  return html`
    ${account && riskBar('账号已进入管控模式', '发帖、评论与私信已暂停。可在下方“处罚申诉”提交复核，解除后自动恢复。')}
    ${review && riskBar('当前账号发帖需先审核', '这是设备风险带来的临时限制；管理员解除设备限制后会自动恢复正常。')}
    ${deviceFlagged && riskBar('当前设备已被风控', '该设备命中风险库，注册会被拦截；设备上的关联账号发帖需要先审核。')}
    ${muted && riskBar('账号当前处于禁言状态', '禁言期间不能发帖、评论或私信。到期后自动解除；如有异议可提交申诉。')}`;
}

export function riskBar(title: string, text: string): Markup {
  return html`<div class="sec-bar">${icon('alert')}<div><b>${title}</b><small>${text}</small></div></div>`;
}
