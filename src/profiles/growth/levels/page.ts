/*
 * Draws the level page as one piece of markup from the stored account. The level is worked out
 * first and handed down to the card, the check-in, the label choice and the plan, while the limit
 * set by the security score is read separately inside the card. Nothing here changes data: the
 * buttons only name actions, which are registered elsewhere, and a later drawing shows their
 * result.
 */
import { Store } from '../../../core/document/store';
import { act } from '../../../core/markup/act';
import { html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import { LEVELS, type LevelInfo } from '../../../core/rules/levels';
import { navBar } from '../../../shell/frame/nav-bar';
import { type Way, wayHTML } from '../../way-row';
import { barHTML } from '../bar';
import { checkinCard } from './checkin-card';
import { levelDrawing } from './drawings';
import { earnings } from './earning';
import { levelCap, ownLevel } from './own-level';
import { planHTML } from './plan';

/** Where the member stands, what comes next, and how to get there. */
export function renderLevel(): Markup {
  // Worked out once for the whole page, so that its parts cannot disagree about the level.
  const level = ownLevel();
  // A row's share is compared with undefined because 0 is a real value: on a day without
  // experience the daily limit still needs its bar.
  return html`
    <div class="page">
      ${navBar('等级中心')}
      <div class="scroll">
        ${cardHTML(level)}
        ${checkinCard(level.lv)}
        <h2 class="section-head">经验怎么涨</h2>
        <div class="list gr-list gr-row">
          ${earnings(Store.get().me).map(
            ({ label, about, value, used }) => html`
              <div class="row">
                <div class="row-main"><b>${label}</b>${about && html`<small>${about}</small>`}${used !== undefined && barHTML(used)}</div>
                <span class="row-val">${value}</span>
              </div>`,
          )}
        </div>
        <h2 class="section-head">主页展示</h2>
        <div class="list gr-list">${labelChoice(level)}</div>
        <h2 class="section-head">新解锁内容</h2>
        <div class="list">${WAYS.map(wayHTML)}</div>
        <h2 class="section-head">等级与特权</h2>
        ${planHTML(level.lv)}
        <div class="list">${wayHTML(LOG)}</div>
        ${HOW_LEVELS_FALL}
        <div class="end"></div>
      </div>
    </div>`;
}

/**
 * An empty nextName means the top level, where the last entry's need is shown instead of a
 * distance. Experience may pass nextNeed while another condition is still open, hence the floor at
 * 0: with 130 of 100 the card says 0 to go, and gateText, if there is any, names what is asked.
 */
function cardHTML({ lv, name, exp, nextName, nextNeed, gateText, pct }: LevelInfo): Markup {
  // Null when the score holds nothing down, and then the line under the card is left out.
  const held = levelCap();
  return html`
    <section class="lvl-card lv-${lv}${lv === LEVELS.length && ' lv6'}">
      <div class="lvl-orb">${levelDrawing(lv)}LV${lv}</div>
      <h2>${name}</h2>
      <p><span>当前经验 ${exp} ·</span> <span>${
        nextName
          ? `距 LV${lv + 1} ${nextName} 还需 ${Math.max(0, nextNeed - exp)} 经验`
          : `已达到最高等级，满分 ${LEVELS.at(-1)?.need} 经验`
      }</span></p>
      <div class="lvl-track" role="progressbar" aria-valuenow="${pct}" aria-label="升级进度"><i style="width: ${pct}%"></i></div>
      ${gateText && html`<div class="lvl-gate">${icon('flag')}${gateText}</div>`}
    </section>
    ${
      held &&
      html`<p class="lvl-cap">${icon('shield')}<span>当前安全分 ${held.score}，等级上限 LV${held.cap}。安全分未达 90 不能升 LV6，未达 75 不能升 LV5，低于 50 最高 LV3。</span></p>`
    }`;
}

/** What stands behind the member's name. */
function labelChoice({ lv, name }: LevelInfo): Markup {
  // Anything but 'name', also a setting that was never made, counts as showing the number, so
  // exactly one of the two buttons is pressed.
  const isName = Store.get().me.lvShow === 'name';
  const choice = (id: string, label: string, isOn: boolean): Markup => html`
    <button type="button" class="btn small${isOn && ' btn-primary'}" aria-pressed="${isOn ? 'true' : 'false'}"${act('lv-display', id)}>${label}</button>`;
  return html`
    <div class="row">
      <div class="row-main"><b>等级标签</b><small>决定名字后面显示等级还是等级名称</small></div>
      <div class="gr-pair">${choice('lv', `LV${lv}`, !isName)}${choice('name', name, isName)}</div>
    </div>`;
}

const WAYS: readonly Way[] = [
  {
    action: 'open-frames',
    drawing: 'spark',
    label: '头像框与称号',
    about: '在帖子、主页、好友列表统一生效；具体解锁等级见下方「等级与特权」',
    value: '查看',
  },
  {
    action: 'achievements',
    drawing: 'badge',
    label: '官方限定成就',
    about: '限量 / 官方授予的成就，在成就页查看品质、达成条件与获得记录',
  },
  {
    action: 'activity-coin',
    drawing: 'chess',
    label: '五子棋金币奖励',
    about:
      '每天前 3 局胜 +10、负或和 +5 金币，之后可继续对局、不再计奖励；待领奖励当天在小屋金币页领取',
  },
];

/**
 * This action is announced with the members' room in src/profiles/index.ts, not with the growth
 * room, and so is lv-display above.
 */
const LOG: Way = {
  action: 'xp-detail',
  drawing: 'copy',
  label: '查看经验详情 / 扣分记录',
  about: '每一次经验增加、不活跃扣分与等级掉落都能查到',
};

/**
 * Built once when the module loads, which works because nothing in it depends on the member.
 */
const HOW_LEVELS_FALL = html`
  <div class="gr-note">
    ${icon('shield')}
    <div>
      <p><b>等级不是永久头衔。</b>不论从哪一级掉下去，只要经验低于当前等级门槛，就会自动掉到下一级，并立即失去该等级特权：LV6 星海名牌与圈中大佬、LV5 名称颜色与扫光牌、LV4 主页背景图与简介第三行等；例如从 LV5 掉到 LV4，就没有 LV5 的名称颜色和扫光牌。经验重新达到门槛后，特权才会恢复。</p>
      <p><b>不活跃怎么扣：</b>普通账号 LV3 连续 8 天、LV4 6 天、LV5 5 天、LV6 3 天未活跃开始扣分，首次扣 5 / 6 / 8 / 10 经验；之后每多一个同周期，单次扣分递增，单次最多扣 60，最低扣到 0。黄V 连续 3 天扣 5 经验，最多扣到 LV3；蓝V 与官方账号不扣分。</p>
    </div>
  </div>`;
