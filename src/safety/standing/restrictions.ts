import { localTime } from '../../core/base/time';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import type { Restriction, Security } from '../../core/records';

/** When a restriction ends, or what ends it. */
export function secUntilText(item: Restriction | undefined): string {
  if (!item) return '';
  if (item.permanent) return '永久限制';
  if (item.until) return `解封时间：${localTime(item.until)}`;
  return item.source === 'score' ? '提升安全分后自动解除' : '处罚解除后自动恢复';
}

function sourceText({ source, threshold }: Restriction): string {
  if (source === 'risk') return '账号举报管控（可申诉 1 次）';
  if (source === 'deviceRisk') return '设备风控（管理员审核后公开）';
  return source === 'score' ? `安全分低于 ${threshold} 分` : '处罚限制';
}

export function secRestrictionItemsHTML({ restrictions = [] }: Security): Markup {
  if (!restrictions.length) {
    return html`<section class="sec-card sec-fine">${icon('shield')}当前没有处罚限制，账号功能正常。</section>`;
  }
  return restrictionAlertHTML(
    '账号违规，当前被限制下列内容',
    restrictions,
    (item) => `${sourceText(item)} · ${secUntilText(item)}`,
  );
}

export function restrictionAlertHTML(
  title: string,
  items: readonly Restriction[],
  about: (item: Restriction) => string,
): Markup {
  return html`
    <section class="sec-card sec-alert">
      <h3>${icon('alert')}${title}</h3>
      <div class="sec-list">
        ${items.map((item) => html`<div><b>${item.label || '功能限制'}</b><small>${about(item)}</small></div>`)}
      </div>
    </section>`;
}
