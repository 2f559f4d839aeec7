/*
 * Draws the phone's home page: a lock screen with weather and clock, six tiles that lead to other
 * panes, today's meals and a note on the stores. One read of the hut feeds it all, and the tiles
 * are plain tuples that tileHTML turns into buttons. What a button does is settled by its action
 * name alone.
 */
import { type ActionName, act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { clockLabel, dayLabel } from '../day/days';
import { skyNow, weatherLine } from '../day/weather';
import { type HutIcon, hutIcon } from '../icons';
import { coinBadge, paneHTML, sign, VIEW } from '../parts';
import type { HutState } from '../state/record';
import { ensure } from '../state/state';
import { letterUnlocked } from '../writing/letters';
import { MEALS } from './foods';
import { CART_MAX, countList, FRIDGE_MAX } from './inventory';

/**
 * The colour is the end of a CSS variable's name: "amber" becomes var(--topic-amber).
 */
type Tile = readonly [title: string, sub: string, ActionName, colour: string, Markup];

/** Her phone, on which the member shops, reads and talks. */
export function phonePage(): Markup {
  const hut = ensure();
  const { coins, cart, bag, fridge, mailNotices } = hut;
  const sky = skyNow(hut);
  // Unread notices are added to the letters, so reading one lowers the number on the tile. At zero
  // the tile shows a general line instead.
  const letters = letterUnlocked() + mailNotices.filter(({ read }) => !read).length;
  const own = (drawing: HutIcon) => hutIcon(drawing);
  const tiles: readonly Tile[] = [
    ['小卖部', '用金币买吃的', 'zhiri-shop', 'amber', own('shop')],
    ['购物袋', `${countList(cart)} / ${CART_MAX} 样`, 'zhiri-cart', 'green', own('bag')],
    ['微聊', '和芷歌聊聊', 'zhiri-chat-list', 'blue', icon('message')],
    ['信箱', letters ? `有 ${letters} 封信` : '芷歌会写信给你', 'zhiri-mail', 'rose', icon('mail')],
    ['金币', `${coins} 枚 · 做任务领取`, 'zhiri-coins', 'cyan', own('coin')],
    ['小游戏', '五子棋 · 前 3 局赚金币', 'zhiri-game', 'violet', own('gamepad')],
  ];
  return paneHTML(
    {
      title: '手机',
      sub: '小卖部 · 微聊 · 信箱',
      back: ['zhiri-room', '回到小屋'],
      side: coinBadge(coins),
    },
    html`
      <div class="scroll">
        <div class="zhiri-lock">${VIEW}
          <p>${sky ? weatherLine(sky) : '定位 · 天气未同步'}</p><b>${clockLabel()}</b><strong>今天想做点什么</strong><p>${dayLabel(Date.now())}</p>
        </div>
        <div class="zhiri-apps">${tiles.map(tileHTML)}</div>
        ${todayHTML(hut)}
        <p class="zhiri-note">${
          countList(bag)
            ? `仓库里有 ${countList(bag)} 件，冰箱里 ${countList(fridge)} / ${FRIDGE_MAX} 件。`
            : '买了东西先结算，结算后进仓库，再把想吃的放进冰箱。'
        }</p>
      </div>`,
  );
}

function tileHTML([title, sub, action, colour, drawing]: Tile): Markup {
  // The line breaks between its two halves only.
  const [first = '', second] = sub.split(' · ');
  // "12 枚 · 做任务领取" is cut in two and its second half put into a span. "3 / 10 样" has no such dot
  // and stays whole. Of a text with two dots the third part would be dropped.
  const words = second ? html`${first} · <span>${second}</span>` : first;
  return html`<button type="button" class="zhiri-app"${act(action)}><i${attr('style', `background:var(--topic-${colour})`)}>${drawing}</i><b>${title}</b><small>${words}</small></button>`;
}

/**
 * Shows one cell a meal, from the same records as the fridge page.
 */
function todayHTML({ meals }: HutState): Markup {
  const cells = MEALS.map(({ key, name, ico }) => {
    const had = meals[key];
    // The dish's sign takes the place of the meal's own once there is a record. A missed meal has
    // one too, so it is drawn as "done" under the name stored for it, and a record with no name
    // falls back to general words.
    return html`<span class="${had && 'done'}">${sign(had?.e ?? ico)}<small>${name}</small><b>${had ? had.name || '吃过了' : '还没吃'}</b></span>`;
  });
  // The count is of records, so a missed meal raises it as well: one eaten and one missed give 2.
  return html`
    <section class="zhiri-today">
      <h2 class="section-head">今天的小屋<small>${Object.keys(meals).length} / ${MEALS.length} 餐</small></h2>
      <div>${cells}</div>
      <footer><button type="button" class="btn"${act('zhiri-room')}>回小屋看看</button><button type="button" class="btn"${act('zhiri-diary')}>翻日记本</button></footer>
    </section>`;
}
