/*
 * Draws the way of a purchase: the shelves with the question over them, the shopping bag, and the
 * receipt before paying. Each page reads the hut anew and changes nothing; the buttons name the
 * actions that do. The sums come from cartTotal, which payment uses too, so the price shown and
 * the price taken follow one rule.
 */
import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { coinBadge, paneHTML, sign } from '../parts';
import { ensure } from '../state/state';
import { FOODS, type Food, foodOf, knownFoods } from './foods';
import { BAG_MAX, CART_MAX, countList, FRIDGE_MAX } from './inventory';
import { cartTotal } from './shop';

export function shopPage(): Markup {
  const { coins, cart } = ensure();
  return paneHTML(
    {
      title: '小卖部',
      sub: '挑今天想吃的东西',
      back: ['zhiri-phone', '回到手机'],
      side: coinBadge(coins),
    },
    html`
      <div class="scroll zhiri-shop-body">
        <div class="zhiri-awning"><b>用金币结算</b>挑好放进购物袋，结算时按标价扣金币。仓库最多 ${BAG_MAX} 件，冰箱最多 ${FRIDGE_MAX} 件。</div>
        <div class="zhiri-shelves">${FOODS.map(shopItemHTML)}</div>
      </div>
      <div class="bar-foot zhiri-till"><span>购物袋 ${countList(cart)} 样 · 合计 🪙${cartTotal()}</span><button type="button" class="btn btn-primary"${act('zhiri-cart')}>去结算 ›</button></div>
      ${questionHTML()}`,
  );
}

function shopItemHTML({ id, e, name, lines, price }: Food): Markup {
  // A food that is not in the bag leaves an empty list, which counts as 0, and the suffix on the
  // button is then left out.
  const inBag = countList(ensure().cart.filter((bin) => bin.id === id));
  return html`<button type="button" class="zhiri-goods"${act('zhiri-buy', id)}>${sign(e)}<b>${name}</b><small>${lines[0]}</small><em>🪙${price}${inBag > 0 && ` · 袋里 ${inBag}`}</em></button>`;
}

/**
 * The question is open as long as confirmBuy names a known food; there is no other flag for it.
 * Clearing that field and drawing again closes it.
 */
function questionHTML(): Markup | undefined {
  const { confirmBuy, coins } = ensure();
  const food = foodOf(confirmBuy);
  if (!food) return undefined;
  const question = `把「${food.name}」放进购物袋？`;
  // The mask behind the dialog carries the same action as the cancel button, so a tap beside the
  // dialog means no.
  return html`
    <div class="mask show"${act('zhiri-buy-no')}></div>
    <div class="dialog show zhiri-ask" role="dialog" aria-modal="true" aria-label="${question}">
      <div class="dialog-body">${sign(food.e)}<h3>${question}</h3><p class="dialog-desc">单价 🪙${food.price}，结算时一起扣。现在还有 ${coins} 金币。</p></div>
      <div class="dialog-acts"><button type="button" class="dlg-cancel"${act('zhiri-buy-no')}>再想想</button><button type="button" class="dlg-ok"${act('zhiri-buy-yes', food.id)}>放进袋子</button></div>
    </div>`;
}

export function cartPage(): Markup {
  const { cart } = ensure();
  // The price here is for one piece, with the number beside it. The receipt multiplies the two
  // instead.
  const rows = knownFoods(cart).map(
    ({ food: { id, e, name, price }, n }) =>
      html`<div class="row zhiri-ware">${sign(e)}<span class="row-main"><b>${name}</b><small>🪙${price} ×${n}</small></span><button type="button" class="btn small"${act('zhiri-remove', id)}>移除</button></div>`,
  );
  // Both bodies are built on every call, and the count below chooses between them, so each must
  // cope with an empty bag.
  const full = html`
    <div class="list inset">${rows}<p class="row zhiri-ware zhiri-sum"><span>合计</span><b>🪙 ${cartTotal()}</b></p></div>
    <button type="button" class="btn btn-primary wide"${act('zhiri-checkout')}>立即结算</button>
    <p class="zhiri-note">结算时从金币里扣。仓库满了会先提示，不会硬塞。</p>`;
  const empty = html`<div class="empty">${sign('袋')}<b>购物袋还是空的</b><small>去小卖部挑点吃的。</small><button type="button" class="btn btn-primary"${act('zhiri-shop')}>去小卖部</button></div>`;
  // Pieces again, in line with the limit: two apples and one egg are 3, though they fill two rows.
  const count = countList(cart);
  return paneHTML(
    { title: '购物袋', sub: `${count} / ${CART_MAX} 样东西`, back: ['zhiri-phone', '回到手机'] },
    html`<div class="scroll zhiri-pane">${count ? full : empty}</div>`,
  );
}

export function checkoutPage(): Markup {
  const { cart, coins } = ensure();
  const total = cartTotal();
  // Having exactly the price is enough: with a total of 12, 12 coins pay and 11 are short.
  const isShort = total > coins;
  // Each line is the price times the pieces, so three pieces at 4 coins show 12.
  const rows = knownFoods(cart).map(
    ({ food: { e, name, price }, n }) =>
      html`<p>${sign(e)}${name}<small>×${n}</small><b>🪙${price * n}</b></p>`,
  );
  // The button is off for a short purse or an empty bag. A full storeroom does not show here;
  // pay() refuses that when it is pressed.
  return paneHTML(
    { title: '确认结算', sub: '这一袋会带回小屋', back: ['zhiri-cart', '返回购物袋'] },
    html`
      <div class="scroll zhiri-pane">
        <div class="zhiri-receipt">
          <header><b>结算清单</b>${countList(cart)} 样</header>
          ${rows}
          <footer><span>合计</span><b>🪙 ${total}</b></footer>
        </div>
        <p class="zhiri-note">当前有 ${coins} 金币。结算后先进仓库，再把想吃的放进冰箱。</p>
        <button type="button" class="btn btn-primary wide"${act('zhiri-pay')}${attr('disabled', isShort || !countList(cart))}>${isShort ? '金币不够' : '确认结算'}</button>
      </div>`,
  );
}
