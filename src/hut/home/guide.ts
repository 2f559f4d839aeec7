import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { sign } from '../parts';
import { ensure } from '../state/state';

const PLACES = [
  ['☰', '日记本', '芷歌可能隔两三天才写一篇，只写已经发生的日子。'],
  ['▤', '手机', '先在首页看看。小卖部用金币买吃的，买完去购物袋结算。'],
  ['▥', '冰箱', '芷歌会照着冰箱里的东西，自己吃一日三餐。'],
] as const;

/** Lies over the room until the member has read it once. */
export function guideHTML(): Markup | false {
  const places = PLACES.map(
    ([mark, name, words]) => html`<div>${sign(mark)}<dt>${name}</dt><dd>${words}</dd></div>`,
  );
  return (
    !ensure().guided &&
    html`
      <div class="zhiri-guide"><div role="dialog" aria-modal="true" aria-label="先认认这间小屋">
        <small>第一次来</small><h2>先认认这间小屋</h2><p>这里不用做任务，按自己的节奏待着就好。</p>
        <dl>${places}</dl>
        <button type="button" class="btn btn-primary wide"${act('zhiri-guide-done')}>知道啦，先看看今天</button>
      </div></div>`
  );
}
