import { cut } from '../../core/base/text';
import { localTime } from '../../core/base/time';
import { Store } from '../../core/document/store';
import { html, type Markup } from '../../core/markup/html';
import type { MyReport, Punishment, Restriction, ScoreChange } from '../../core/records';
import { openDialog } from '../../shell/frame/dialog';
import { signed } from './breakdown';
import { ownSecurity } from './page';
import { reportStateHTML } from './reports';

/** Longer lists than the page has room for. */
function openRecord(title: string, content: Markup): void {
  openDialog({
    title,
    html: content,
    okText: '关闭',
    cancelText: '',
    className: 'sec-readonly-dialog',
  });
}

function listHTML<T>(items: readonly T[] = [], row: (item: T) => Markup, none: string): Markup {
  return items.length
    ? html`<div class="sec-list">${items.map(row)}</div>`
    : html`<p class="dialog-desc">${none}</p>`;
}

function when(ts: number, by = ''): string {
  return [ts ? localTime(ts) : '时间未知', by].filter(Boolean).join(' · ');
}

export function securityFlowDialog(): void {
  openRecord(
    '安全分流水',
    html`
      <p class="hint">最近 15 条变动，包含处罚、后台核实和申诉恢复；扣分满 180 天会自动移出计分。</p>
      ${listHTML(ownSecurity().history, changeHTML, '暂无安全分变动记录。绑定安全邮箱、保持活跃、遵守社区规则即可维持高分。')}`,
  );
}

function changeHTML({ title, value, detail, ts, by }: ScoreChange): Markup {
  const tone = value > 0 ? 'pos' : value < 0 ? 'neg' : 'zero';
  return html`
    <div>
      <b>${title || '安全分调整'}</b><span class="${tone}">${signed(value)}</span>
      ${detail && html`<small>${detail}</small>`}<small>${when(ts, by)}</small>
    </div>`;
}

export function securityPunishDialog(): void {
  const { restrictions = [], punishments } = ownSecurity();
  openRecord(
    '处罚详情',
    html`
      ${restrictions.length > 0 && html`<p class="hint">当前仍在生效的限制：${restrictions.map(nameWithEnd).join('、')}</p>`}
      <p class="hint">这里展示近 20 次真实下发的处罚；处罚扣分已计入安全分流水。</p>
      ${listHTML(punishments, punishmentHTML, '暂无处罚记录。保持文明发言、遵守社区规则即可维持良好账号状态。')}`,
  );
}

function nameWithEnd({ label, title, until }: Restriction): string {
  return (label || title || '功能限制') + (until ? `（至 ${localTime(until)}）` : '');
}

const LONGEST = 120;

function punishmentHTML({ labels, title, note, ts, source }: Punishment): Markup {
  return html`
    <div>
      <b>${labels.join('、') || title || '账号处罚'}</b><span class="sec-badge pending">处罚记录</span>
      <small>${cut(note, LONGEST) || '官方团队核实账号存在违规行为，已下发对应处置。'}</small>
      <small>${when(ts, source)}</small>
    </div>`;
}

export function securityReportsDialog(): void {
  openRecord(
    '我的举报记录',
    html`
      <p class="hint">仅保留近 7 天的记录，最多 60 条；累计举报和举报成功仍按历史统计。</p>
      ${listHTML(Store.get().me.myReports, reportHTML, '近 7 天还没有提交过举报。')}`,
  );
}

function reportHTML(report: MyReport): Markup {
  const { typeLabel, target, content, reason, ts } = report;
  return html`
    <div>
      <b>${typeLabel || '内容'}</b>${reportStateHTML(report)}
      <small>${cut(target, 60) || '未填写目标'}</small>
      ${content && html`<small>${cut(content, LONGEST)}</small>`}
      <small>${reason || '未填写理由'}${ts > 0 && ` · ${localTime(ts)}`}</small>
    </div>`;
}
