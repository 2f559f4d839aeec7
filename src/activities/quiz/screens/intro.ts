import { html, type Markup } from '../../../core/markup/html';
import { inviteCardHTML, inviteNoticeHTML } from '../invite/card';
import type { Run, Today } from '../records';
import { state } from '../state';
import { fmtMs } from '../words';
import { boardHTML } from './board';
import { box, closedBox, go, hero, rulesHTML } from './parts';

const LINE =
  '和芷歌一起，把喜欢变成答案。题库已扩到 1.5 万道，覆盖檀芷歌、二次元、生活常识和文学知识；先易后难，答错即结束。';

export function introScreen(): Markup {
  return html`${hero(LINE, 5)}${rulesHTML()}${content()}`;
}

function content(): Markup {
  const { data, error } = state;
  if (error || !data) {
    const again = error.includes('登录') ? go('login', '重新登录') : go('reload', '重新加载');
    return html`<div class="qz-day">${box('加载失败', error)}${again}</div>`;
  }
  if (data.open === false) {
    return html`
      <div class="qz-day">
        ${closedBox()}
        ${data.today.done && go('result', '查看今日答题结果')}
      </div>
      ${boardHTML()}`;
  }
  return html`
    ${inviteCardHTML(data.today.invite)}
    ${inviteNoticeHTML()}
    ${dayHTML(data.today)}
    ${boardHTML()}`;
}

function dayHTML({ done, canStart, attemptsUsed, maxAttempts, best }: Today): Markup {
  if (!done) {
    return html`
      <div class="qz-day">
        ${go('start', '开始挑战')}
        <p class="qz-under">答错或超时立即结束 · 每天默认 1 次，邀请成功最多 2 次</p>
      </div>`;
  }
  const look = html`<div class="qz-two">${go('result', '查看本轮结果', true)}${go('detail', '查看本轮作答', true)}</div>`;
  if (canStart) {
    const words = `${bestOf(best)}再答一次只会刷新你今天的最好成绩，不会把两轮相加。`;
    return html`
      ${box(`今天已完成 ${attemptsUsed} 次，还有 1 次机会`, words)}
      <div class="qz-day">${go('start', '再答一次')}${look}</div>`;
  }
  const words = `${bestOf(best)}日榜按当天最好一轮，总榜按每天最好一轮累计，明天再来。`;
  return html`${box(`今天的 ${maxAttempts} 次答题机会已用完`, words)}${look}`;
}

function bestOf({ endReason, score, ms, rank }: Run): string {
  const place = rank ? ` · 日榜第 ${rank} 名` : '';
  return `今日最好成绩：${ENDS.get(endReason) ?? '完成本轮挑战'} · 答对 ${score} 题 · 用时 ${fmtMs(ms)}${place}。`;
}

const ENDS = new Map([
  ['abandon', '中途退出，按错误结算'],
  ['timeout', '超时，挑战结束'],
  ['wrong', '答错，挑战结束'],
]);
