/*
 * Takes a purchase from the question to the storeroom. buy() stores the food in confirmBuy,
 * buyYes() moves it into the cart, and pay() charges the cart and carries it home. Coins change
 * hands in pay() alone. A step that is not possible is refused with words and leaves coins and
 * cart as they were.
 */
import { toast } from '../../shell/frame/toast';
import { coinDayReset } from '../coins/coin-tasks';
import { refuse, saveAndShow, showPane } from '../state/panes';
import { ensure } from '../state/state';
import { addMailNotice, OVERFLOW } from '../writing/notices';
import { foodOf, knownFoods } from './foods';
import { addTo, BAG_MAX, type Bin, CART_MAX, countList, FRIDGE_MAX, takeFrom } from './inventory';

function priceOf(id: string): number {
  return foodOf(id)?.price ?? 0;
}

/**
 * Two pieces at 3 coins and one at 5 make 11. A food that is no longer known adds 0.
 */
export function cartTotal(): number {
  return ensure().cart.reduce((sum, { id, n }) => sum + priceOf(id) * n, 0);
}

/** Asks whether one of these goes into the shopping bag. */
export function buy(id: string): void {
  if (!foodOf(id)) return;
  ensure().confirmBuy = id;
  saveAndShow('shop');
}

export function buyNo(): void {
  ensure().confirmBuy = '';
  saveAndShow('tap');
}

export function buyYes(): void {
  const hut = ensure();
  const food = foodOf(hut.confirmBuy);
  // Cleared once the food has been looked up, so that the question closes whether the piece is
  // accepted or refused.
  hut.confirmBuy = '';
  if (!food) return;
  if (countList(hut.bag) >= BAG_MAX) {
    refuse(`仓库已经装满 ${BAG_MAX} 件了，先给芷歌吃掉一些再买吧`);
    // The refusal changes nothing in the cart, but the closed question still has to be saved and
    // drawn.
    saveAndShow();
  } else if (countList(hut.cart) >= CART_MAX) {
    refuse(`购物袋最多装 ${CART_MAX} 样，先结算再买吧`);
    saveAndShow();
  } else {
    addTo(hut.cart, food.id);
    hut.lastEvent = `刚刚在小卖部挑了${food.name}，放进了购物袋`;
    saveAndShow('coin');
    toast(`放进购物袋了，结算时会扣 🪙${food.price}`);
  }
}

export function removeCart(id: string): void {
  takeFrom(ensure().cart, id);
  saveAndShow('tap');
}

export function checkout(): void {
  if (countList(ensure().cart) > 0) showPane('checkout');
  else refuse('购物袋还是空的');
}

/** Why the bag cannot be paid now; empty when it can. */
function objection(): string {
  const { cart, coins, bag } = ensure();
  const missing = cartTotal() - coins;
  if (countList(cart) === 0) return '购物袋还是空的';
  if (missing > 0) return `金币不够，还差 ${missing} 枚`;
  // One free place is enough to pay; what does not fit is refunded by carryHome.
  return countList(bag) >= BAG_MAX ? '仓库已经满了，先给芷歌吃掉一些再结算' : '';
}

export function pay(): void {
  const why = objection();
  if (why) {
    refuse(why);
    return;
  }
  const hut = ensure();
  // The names must be read before the cart is emptied below.
  const names = knownFoods(hut.cart).map(({ food }) => food.name);
  const { recycled, refund } = carryHome(hut.cart, hut.bag);
  // cartTotal still reads the full cart here, so emptying it first would make everything free.
  // With 20 coins, a total of 12 and a refund of 4, 12 remain.
  hut.coins = Math.max(0, hut.coins - cartTotal() + refund);
  Object.assign(hut, { cart: [], confirmBuy: '' });
  coinDayReset(hut).shopDone = true;
  hut.lastEvent = `刚结算了${names.slice(0, 3).join('、')}，带回了小屋`;
  if (recycled > 0) {
    addMailNotice(
      hut,
      OVERFLOW,
      `仓库最多放 ${BAG_MAX} 件，这次有 ${recycled} 件超出上限，已经回收，并把 ${refund} 金币退回。冰箱最多放 ${FRIDGE_MAX} 件，可以先把想吃的放进去。`,
    );
  }
  showPane('fridge', 'coin');
  toast(
    recycled > 0 ? `结算好了，超出仓库的 ${recycled} 件已回收并退币` : '结算好了，先把它们放进冰箱',
  );
}

/** What finds no room in the storeroom goes back to the shop for its price. */
function carryHome(cart: readonly Bin[], bag: Bin[]): { recycled: number; refund: number } {
  let [recycled, refund] = [0, 0];
  for (const { food, n } of knownFoods(cart)) {
    // The storeroom is counted again for each food, because the one before has filled it. With 8
    // pieces in it, three eggs leave one over, and the next food finds no room.
    const fits = Math.min(n, Math.max(0, BAG_MAX - countList(bag)));
    if (fits > 0) addTo(bag, food.id, fits);
    recycled += n - fits;
    refund += (n - fits) * food.price;
  }
  return { recycled, refund };
}
