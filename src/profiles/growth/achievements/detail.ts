import { html, type Markup } from '../../../core/markup/html';
import type { Achievement } from '../../../core/records';
import { QUALITY_LABEL } from '../../../core/rules/achievements';
import { openDialog } from '../../../shell/frame/dialog';
import { toast } from '../../../shell/frame/toast';
import { isOfficial } from '../../../shell/members/follow-state';
import { medal, qualityOf } from './medal';
import { achPool } from './pool';
import { achWhen, stateOf } from './words';

/** One achievement of a member, with all that is known of it. */
export function showAchDetail(key: string, owner: string): void {
  const one = achPool(owner).find((entry) => entry.key === key);
  if (!one) {
    toast('这个成就还没有解锁');
    return;
  }
  const isTeam = isOfficial(owner);
  openDialog({
    title: '成就详情',
    html: html`
      <div class="ach-show">
        ${medal(one, 112)}
        <h4>${one.name}</h4>
        <small>品质：${QUALITY_LABEL[qualityOf(one)]}　${one.got ? '已拥有' : '未拥有'}</small>
      </div>
      <div class="ach-rows">
        ${row('达成条件', one.desc)}
        ${row('获得时间', isTeam || one.got ? achWhen(one) : '未拥有')}
        ${!isTeam && [row('荣誉序号', rankOf(one)), one.limited && row('限量状态', editionOf(one))]}
      </div>
      ${isTeam && html`<p class="gr-hint">官方账号成就全部解锁，不参与平台序号与限量名额。</p>`}
      ${!isTeam && one.limited && HOW_PLACES_ARE_GIVEN}`,
    okText: '知道了',
    cancelText: '',
  });
}

const HOW_PLACES_ARE_GIVEN = html`
  <p class="gr-hint">名额按服务端收到通关记录的顺序结算；未获得的限量成就也会显示是否绝版与已有几人，避免分不清还能不能拿。</p>`;

function row(label: string, value: string | undefined): Markup {
  return html`<div><span>${label}</span><b>${value}</b></div>`;
}

function rankOf({ got, limited, limit = 0, ordinal }: Achievement): string {
  if (limited) {
    return got ? `全服第 ${ordinal || '—'} 位 / 限量 ${limit} 个` : `限量 ${limit} 个 · 未获得`;
  }
  return ordinal ? `平台第 ${ordinal} 位获得` : '尚未记录序号';
}

function editionOf({ got, limit = 0, limitedLeft, holders = 0, ordinal }: Achievement): string {
  const left = limitedLeft ?? (got ? limit - 1 : limit);
  const known = `${stateOf(left)} · 全服已有 ${holders} 人获得`;
  return got
    ? `${known} · 你是第 ${ordinal || '—'} 位`
    : `${known} · 还剩 ${Math.max(0, left)} 个名额`;
}
