/*
 * Builds the static page on community governance: a banner, a statement, the live board, what is
 * fought, the steps of handling and links onward. Its two lists share one numbered layout, and the
 * live board and the warning bar come from neighbouring modules. The page keeps no state; its
 * buttons act through action names.
 */
import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { secLiveBoardHTML } from './live-board';
import { riskBar } from './state-cards';

/**
 * Numbers are taken from the position in the list, so moving an entry renumbers it.
 */
const FOUGHT: readonly [title: string, text: string][] = [
  ['有组织水军', '刷量、控评、集中举报、恶意引战'],
  ['设备批量账号', '同设备反复注册、发布违规、规避处罚'],
  ['冒充与导流', '冒充官方、诱导转账、外链导流'],
  ['侵权与低俗', '侵犯隐私、盗用作品、造谣、低俗内容'],
];

const STEPS: readonly [title: string, text: string][] = [
  ['警告 / 删除', '违规内容立即下线，记录进入安全分'],
  ['禁言 / 限制', '按情节暂停发帖、评论、私信或视频'],
  ['封禁 / 设备', '严重违规封号，设备关联账号一并处理'],
];

/** How the community is kept clean. Its parts rise into place as it comes up; no repaint plays that again. */
export function renderClean(): Markup {
  // The limits of 90 and 75 in the warning bar are plain text that repeats the bands of the score;
  // a change to those bands has to be made here as well. The first list puts a fixed 0 before its
  // number, giving 01 to 04, so a tenth entry would read 010.
  return html`
    <div class="page clean-page clean-enter">
      <header class="page-head">
        <div><span class="kicker">岚汐 · 社区治理</span><h1>社区治理</h1></div>
        <button type="button" class="head-link" aria-label="返回社区" ${act('tab', 'community')}>${icon('back')}返回社区</button>
      </header>
      <div class="scroll">
        <section class="clean-hero">
          <img src="clean-banner.jpg" alt="">
          <div class="clean-copy"><small>COMMUNITY CARE</small><h2>把社区变干净，不是一句口号</h2><p>每一条举报、每一次处置，都会留下记录。</p></div>
        </section>
        <section class="clean-say">
          ${icon('shield')}<b>官方团队坚决维护良好的社区氛围</b>
          <span>对恶意水军、批量注册、刷屏引战、造谣传谣、低俗色情、骚扰辱骂、冒充官方、导流诈骗、侵犯隐私和盗用作品持续治理。</span>
        </section>
        <h2 class="section-head">实时治理</h2>
        ${secLiveBoardHTML()}
        <h2 class="section-head">重点打击</h2>
        <div class="clean-four">${FOUGHT.map((item, i) => numberedHTML(`0${i + 1}`, item, i))}</div>
        <h2 class="section-head">处置方式</h2>
        <div class="clean-steps">${STEPS.map((item, i) => numberedHTML(String(i + 1), item, i))}</div>
        <div class="clean-note">
          ${riskBar('请您珍惜账号资源', '账号、设备和违规记录会长期关联。安全分低于 90 会限制视频，低于 75 会限制发帖；被处罚后可在安全中心申诉。')}
        </div>
        <div class="clean-acts">
          <button type="button" class="btn btn-primary wide" ${act('security')}>去安全中心查看安全分</button>
          <button type="button" class="btn wide" ${act('tab', 'community')}>返回社区</button>
        </div>
      </div>
    </div>`;
}

function numberedHTML(sign: string, [title, text]: readonly [string, string], i: number): Markup {
  // The position also goes to the style sheet as --i, counted from 0 while the visible sign starts
  // at 1.
  return html`<div style="--i:${i}"><i>${sign}</i><b>${title}</b><small>${text}</small></div>`;
}
