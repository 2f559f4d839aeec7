import { Store } from '../../core/document/store';
import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { blankSecurity } from '../../core/readers/read-security';
import type { Security } from '../../core/records';
import { secAppealsHTML } from './appeals-card';
import { secBreakdownBlockHTML } from './breakdown';
import { secLiveBoardHTML } from './live-board';
import { secReportsHTML } from './reports';
import { secRestrictionItemsHTML } from './restrictions';
import { protectionRowsHTML, recordRowsHTML } from './rows';
import { secRulesHTML } from './rules-card';
import { reportCountsHTML, scoreCardHTML } from './score-card';
import {
  matrixHTML,
  secAccountCardHTML,
  secDeviceCardHTML,
  secRiskStatusHTML,
} from './state-cards';

/** Members come here when something is wrong, so the page opens whatever the records hold. */
export function renderSecurity(): Markup {
  try {
    return pageHTML(renderSecurityCore());
  } catch (error) {
    // biome-ignore lint/suspicious/noConsole: the page itself cannot say what is wrong with its records
    console.error(error);
    return pageHTML(reducedHTML());
  }
}

export function ownSecurity(): Security {
  return Store.get().me.security ?? blankSecurity();
}

function pageHTML(content: Markup): Markup {
  return html`
    <div class="page security-page">
      <header class="nav">
        <button type="button" class="icon-btn" aria-label="返回" ${act('go-back')}>${icon('back')}</button>
        <h1 class="nav-title nav-mid">安全中心</h1>
      </header>
      <div class="scroll">${content}</div>
    </div>`;
}

function renderSecurityCore(): Markup {
  const { me } = Store.get();
  const sec = ownSecurity();
  return html`
    <section class="sec-hero">
      <div>
        <span class="kicker">QUENLO · SECURITY CENTER 2.0</span>
        <h2>安全中心</h2>
        <p>账号安全分、处罚限制、申诉与举报记录，都在这里。</p>
        <div class="sec-live">实时探测中 · 风险模型在线</div>
      </div>
      <div class="sec-orbit" aria-hidden="true"><i></i><i></i><i></i>${icon('shield')}</div>
    </section>
    ${scoreCardHTML(sec)}
    ${reportCountsHTML(me)}
    ${matrixHTML(me)}
    ${secDeviceCardHTML(me)}
    ${secAccountCardHTML(me)}
    <div id="secRiskStatus">${secRiskStatusHTML(me)}</div>
    ${recordRowsHTML()}
    ${secRulesHTML()}
    <h2 class="section-head">当前限制</h2>
    <div id="secRestrictionBlock">${secRestrictionItemsHTML(sec)}</div>
    <h2 class="section-head">安全分明细</h2>
    <div id="secBreakdownBlock">${secBreakdownBlockHTML(sec)}</div>
    <h2 class="section-head">处罚申诉</h2>
    <div id="secAppealBlock">${secAppealsHTML(sec)}</div>
    <h2 class="section-head">我的举报记录</h2>
    <div id="secReportsBlock">${secReportsHTML(me)}</div>
    ${protectionRowsHTML(me, sec)}
    ${tipsHTML()}
    <h2 class="section-head">实时防护体系</h2>
    ${secLiveBoardHTML()}`;
}

function tipsHTML(): Markup {
  return html`
    <div class="sec-tips">
      <div>${icon('shield')}<b>官方团队坚决维护良好的社区氛围和环境</b><span>对于存在环境风险的用户，官方团队将下发风控处罚；风险设备一经核实，将严格处罚，设备上的关联账号也会一并处理。</span></div>
      <div class="warn">${icon('alert')}<b>请您珍惜您的账号资源</b><span>账号、设备与违规记录会长期关联。请勿使用水军、批量账号、刷屏引战或任何破坏社区秩序的方式获取流量。</span></div>
      <div>${icon('mail')}<b>安全验证邮箱的作用</b><span>管理员在后台重置你的密码时，会先向该邮箱发送 6 位随机验证码；只有验证通过后才能重置。后台不会把验证码展示给其他用户。</span></div>
    </div>`;
}

function reducedHTML(): Markup {
  return html`
    <section class="sec-hero">
      <div>
        <span class="kicker">QUENLO · SECURITY CENTER</span>
        <h2>安全中心</h2>
        <p>安全数据暂时未加载完整，返回后再进入即可重新拉取。</p>
      </div>
    </section>
    <div class="list sec-rows">
      <button type="button" class="row" ${act('security')}>
        ${icon('shield')}<span class="row-main"><b>重新加载安全中心</b><small>点击刷新账号与设备状态</small></span>
      </button>
      <button type="button" class="row" ${act('go-back')}>
        ${icon('back')}<span class="row-main"><b>返回上一页</b></span>
      </button>
    </div>`;
}
