/*
 * Builds the page of the minor zone as markup from the account's record and the fixed wording in
 * `zone-texts`. `renderZone` reads the record once and hands it to the parts that depend on it:
 * the hero with its state and buttons, the facts and the contact line. The remaining helpers shape
 * lists of texts. Nothing is changed here; buttons merely name actions that are handled elsewhere,
 * and the record's version goes into the keys of lists that hold ticks or opened answers.
 */
import { act } from '../../core/markup/act';
import { attr, type Child, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { navBar } from '../../shell/frame/nav-bar';
import { MOST_APPEALS } from './appeal';
import { type Protection, protection } from './record';
import { recordVersion } from './sync';
import type { Titled } from './zone-texts';
import * as texts from './zone-texts';

/** How the account is protected, and what guardians should know before they decide. */
export function renderZone(): Markup {
  // Read once, so that hero, facts and contact line describe the same state.
  const state = protection.get();
  return html`
    <div class="page minor-page">
      ${navBar('未成年人保护专区', html`<span></span>`)}
      <div class="scroll">
        ${heroHTML(state)}
        ${headHTML('管理政策', '国家规定重点', html` · <button type="button" class="minor-link" ${act('rules', 'minor')}>点击查看全文</button>`)}
        <div class="list">${texts.LAWS.map(numberedHTML)}</div>
        ${policyLink('查看《未成年人保护专项政策》全文 ›')}
        ${questionsHTML('talk', [texts.TALK_FIRST])}
        ${factsHTML(state)}
        ${headHTML('操作流程', '开启与复核流程')}
        ${stepsHTML(texts.STEPS)}
        ${headHTML('限制范围', '受限功能与保留功能')}
        <div class="minor-what">
          ${texts.CLOSED.map(([title, text]) => html`<div>${icon('close')}<b>${title}</b><small>${text}</small></div>`)}
          ${texts.KEPT.map(([title, text]) => html`<div class="ok">${icon('check')}<b>${title}</b><small>${text}</small></div>`)}
        </div>
        ${headHTML('功能条款', '功能与处置条款')}
        <div class="list">
          ${texts.TERMS.map(({ title, can, how, appeal }, i) =>
            numberedHTML(
              html`<b>${title}</b><p><em>能做什么：</em>${can}<em>怎么生效：</em>${how}<em>如何申诉：</em>${appeal}</p>`,
              i,
            ),
          )}
        </div>
        ${headHTML('政策要点', '专项政策一页读懂')}
        <div class="list">${texts.POINTS.map(([title, text], i) => numberedHTML(html`<b>${title}</b><p>${text}</p>`, i))}</div>
        ${policyLink('阅读《未成年人保护专项隐私政策》全文 ›')}
        ${headHTML('信息范围', '我们收集 / 不收集')}
        <div class="minor-two">
          ${listHTML('会收集', texts.COLLECTED)}
          ${listHTML('不会收集', texts.NOT_COLLECTED)}
          <p class="hint">${texts.ABOUT_PIN}</p>
        </div>
        ${headHTML('开启核对', '开启前，监护人核对这 6 项')}
        ${checksHTML()}
        ${headHTML('', '常见问题')}
        ${questionsHTML('faq', texts.QUESTIONS)}
        ${headHTML('平台责任', '平台的四项底线')}
        <div class="minor-pledges">${texts.PLEDGES.map(([title, text]) => html`<div><b>${title}</b><small>${text}</small></div>`)}</div>
        ${headHTML('求助步骤', '遇到侵害、诈骗或不适内容')}
        ${stepsHTML(texts.HELP)}
        ${headHTML('联系渠道', '联系官方团队')}
        <div class="minor-contact">
          <p>${texts.CONTACT}${state.email ? `（当前：${state.email}）` : '；未绑定的建议先在账号安全中绑定'}</p>
          <button type="button" class="btn" ${act('copy-wx')}>复制官方微信号</button>
          <button type="button" class="btn" ${act('copy-qq')}>复制官方 QQ 群号</button>
        </div>
        <p class="minor-closing">${texts.CLOSING}</p>
        <div class="minor-end"></div>
      </div>
    </div>`;
}

/**
 * `forced` outranks `on` throughout: it picks the heading, the explanation and the set of buttons,
 * and adds the reason below them. The buttons for an own decision are then left out, since a PIN
 * does not end a forced mode.
 */
function heroHTML(state: Protection): Markup {
  const { on, forced } = state;
  return html`
    <section class="minor-hero ${on && 'on'} ${forced && 'forced'}">
      <span class="kicker">岚汐 · 未成年人保护${forced && ' · 平台强制'}</span>
      <h2>${forced ? '平台已强制开启保护' : '友善社区，共同守护'}</h2>
      <p>${
        forced
          ? '平台根据国家未成年人保护相关规定，对本账号强制开启未成年人保护模式。该模式不能自行退出，也不能输入保护密码退出。'
          : '岚汐和监护人一起，让社区对孩子友善。这里写明保护模式怎样开启、会限制什么、需要帮助时找谁。'
      }</p>
      <div class="minor-state"><i>${icon('shield')}</i><div>${stateHTML(state)}</div></div>
      <div class="minor-acts">${forced ? forcedButtons(state) : ownButtons(on)}</div>
      ${forced && html`<p class="minor-why">平台已认证本账号由未成年人使用。未成年人应当在监护人知情并同意的情况下使用本产品；未满 14 周岁的，应当开启未成年人保护；按照规定，未满 16 周岁的，直播、付款和长时间使用还应当进一步限制；岚汐没有直播和充值，使用时长请监护人在手机系统里设置。</p>`}
    </section>`;
}

/**
 * `forced` has to be asked first: `sync` records a forced account as on too, so the other order
 * would show the words for a mode that a guardian had chosen.
 */
function stateHTML({ on, forced }: Protection): Markup {
  if (forced) {
    return html`<b>未成年人保护 · 平台强制开启</b><small>不可自行退出 · 如认为误判可申诉，最多两次</small>`;
  }
  return on
    ? html`<b>未成年人模式已开启</b><small>受限入口已关闭 · 状态与服务器同步</small>`
    : html`<b>未成年人模式未开启</b><small>建议监护人阅读本专区条款后再开启</small>`;
}

/**
 * One action serves both directions, and its label follows `on`. Changing the PIN is offered only
 * while the mode is on.
 */
function ownButtons(on: boolean): Markup {
  return html`
    <button type="button" class="btn btn-primary" ${act('minor-toggle')}>${on ? '验证密码并退出' : '开启未成年人模式'}</button>
    ${on && html`<button type="button" class="btn" ${act('minor-change')}>更换保护密码</button>`}
    <button type="button" class="btn" ${act('rules', 'minor')}>查看专项政策</button>`;
}

/**
 * Either condition disables the appeal, but a pending one decides the label even when the count is
 * used up. With one appeal ended and chances left, the label shows the count as 1 out of
 * `MOST_APPEALS`. The limit is also written out as words here and in `stateHTML`, so a new value
 * for the constant needs new words in both.
 */
function forcedButtons({ appealStatus, appealCount }: Protection): Markup {
  const isPending = appealStatus === 'pending';
  const isUsedUp = appealCount >= MOST_APPEALS;
  const open = isUsedUp ? '已用完两次申诉机会' : `提交申诉（${appealCount}/${MOST_APPEALS}）`;
  return html`
    <button type="button" class="btn btn-primary" ${act('minor-appeal')}${attr('disabled', isPending || isUsedUp)}>${isPending ? '申诉审核中，请等待结果' : open}</button>
    <button type="button" class="btn" ${act('minor-toggle')}>退出未成年人模式</button>
    <button type="button" class="btn" ${act('rules', 'minor')}>查看管理政策</button>`;
}

/**
 * An empty `kicker` leaves its span out, as above the common questions. `more` follows the title
 * inside the same heading.
 */
function headHTML(kicker: string, title: string, more?: Markup): Markup {
  return html`<h2 class="section-head minor-head"><span>${kicker && html`<span class="kicker">${kicker}</span>`}${title}${more}</span></h2>`;
}

function policyLink(words: string): Markup {
  return html`<button type="button" class="minor-link minor-full" ${act('rules', 'minor')}>${words}</button>`;
}

/**
 * Content comes before index, so that `map` can take this function directly, as it does for the
 * laws. The zero is fixed: index 0 gives 01 and index 8 gives 09, but index 9 would give 010, so a
 * list should not go beyond nine entries.
 */
function numberedHTML(content: Child, i: number): Markup {
  return html`<div class="minor-law"><i>0${i + 1}</i>${content}</div>`;
}

/**
 * Depends on `forced` alone, so an account with the mode off reads the same facts as one whose
 * guardian switched it on.
 */
function factsHTML({ forced }: Protection): Markup {
  return html`
    <div class="minor-facts">
      <div>开启人<b>${forced ? '平台依据国家规定强制开启' : '必须由监护人操作'}</b></div>
      <div>退出方式<b>${forced ? '不能自行退出，只能管理员复核' : '每次都要保护密码'}</b></div>
      <div>生效范围<b>本机与服务器同时记录</b></div>
    </div>`;
}

/**
 * The order of `steps` is the order in which they are to be taken; the numbering is left to the
 * ordered list.
 */
function stepsHTML(steps: readonly Titled[]): Markup {
  return html`<ol class="minor-steps">${steps.map(([title, text]) => html`<li><b>${title}</b><small>${text}</small></li>`)}</ol>`;
}

function listHTML(title: string, items: readonly string[]): Markup {
  return html`<div><b>${title}</b><ul>${items.map((item) => html`<li>${item}</li>`)}</ul></div>`;
}

/** Ticks and open answers belong to one state of the account: the key begins them anew with the next. */
function checksHTML(): Markup {
  // The ticks are stored nowhere but in the page. When a change raises the version from 3 to 4,
  // checks-3 becomes checks-4 and the boxes start empty. An answer from the server that changes
  // nothing leaves the version alone, and so the key.
  return html`
    <div class="list" data-key="checks-${recordVersion()}">
      ${texts.CHECKS.map((words) => html`<label class="row minor-check"><input type="checkbox">${words}</label>`)}
    </div>`;
}

/**
 * `name` keeps the keys of the two lists on this page apart: at version 3 they are talk-3 and
 * faq-3. Another list of questions needs a name of its own.
 */
function questionsHTML(name: string, questions: readonly Titled[]): Markup {
  return html`
    <div class="list" data-key="${name}-${recordVersion()}">
      ${questions.map(([question, answer]) => html`<details class="minor-ask"><summary>${question}</summary><p>${answer}</p></details>`)}
    </div>`;
}
