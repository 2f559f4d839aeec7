/**
 * The strip of cards at the top of the community. From two cards on it turns by itself, but never
 * soon after the member has touched it, and a swipe always ends on a whole card.
 */
const TURN_EVERY = 5200;
const PAUSE = 9000;
const SETTLE = 180;
/** For so long after the app has moved the strip, its scrolling is no swipe. */
const OWN_SCROLL = 900;

interface Strip {
  box: HTMLElement;
  cards: HTMLElement[];
}

let current = 0;
let pausedUntil = 0;
let ownScrollUntil = 0;
let isTurning = false;

function findStrip(): Strip | null {
  const box = document.querySelector<HTMLElement>('.comm-promos');
  return box && { box, cards: [...box.querySelectorAll<HTMLElement>('.comm-promo')] };
}

/** Called after every repaint; `animate` when another page came onto the stage. */
export function initCommunityPromos(animate: boolean): void {
  const strip = findStrip();
  if (!strip) return;
  const { box, cards } = strip;
  if (current >= cards.length) current = 0;
  if (!cards.length) return;
  box.classList.add('is-auto');
  if (cards.length === 1) {
    markCurrent(cards, false);
    return;
  }
  const stoodHere = box.dataset.snapBound === '1';
  box.dataset.snapBound = '1';
  if (!stoodHere) bindStrip(box);
  // A repaint leaves the strip where the member has put it.
  if (!stoodHere || animate) promoGo(strip, current, false, animate);
  else markCurrent(cards, false);
  keepTurning();
}

/** Brings one card into the middle. `flip` lets it turn in. */
function promoGo({ box, cards }: Strip, index: number, animate: boolean, flip: boolean): void {
  current = Math.min(Math.max(0, index), cards.length - 1);
  ownScrollUntil = Date.now() + OWN_SCROLL;
  box.scrollTo({ left: placeOf(cards, current), behavior: animate ? 'smooth' : 'auto' });
  markCurrent(cards, flip);
}

function markCurrent(cards: HTMLElement[], flip: boolean): void {
  for (const [i, card] of cards.entries()) {
    const isCurrent = i === current;
    card.classList.toggle('is-active', isCurrent);
    card.classList.toggle('is-side', !isCurrent);
    if (flip || !isCurrent) card.classList.toggle('is-flip', flip && isCurrent);
  }
}

function placeOf(cards: HTMLElement[], index: number): number {
  return (cards[index]?.offsetLeft ?? 0) - (cards[0]?.offsetLeft ?? 0);
}

function nearest({ box, cards }: Strip): number {
  const distances = cards.map((_, i) => Math.abs(placeOf(cards, i) - box.scrollLeft));
  return distances.indexOf(Math.min(...distances));
}

function bindStrip(box: HTMLElement): void {
  let frame = 0;
  let settling = 0;
  let isHeld = false;
  const isOwnScroll = (): boolean => Date.now() <= ownScrollUntil;
  const settle = (): void => {
    const strip = findStrip();
    // The strip never moves against a finger that still rests on it.
    if (strip?.cards.length && !isHeld && !isOwnScroll())
      promoGo(strip, nearest(strip), false, false);
  };
  const follow = (): void => {
    frame = 0;
    const strip = findStrip();
    if (!strip?.cards.length) return;
    current = nearest(strip);
    markCurrent(strip.cards, false);
    if (isOwnScroll()) return;
    pause();
    clearTimeout(settling);
    settling = window.setTimeout(settle, SETTLE);
  };
  box.addEventListener(
    'scroll',
    () => {
      if (!frame) frame = requestAnimationFrame(follow);
    },
    { passive: true },
  );
  box.addEventListener('pointerdown', pause);
  for (const type of ['touchstart', 'touchend', 'touchcancel'] as const) {
    box.addEventListener(
      type,
      () => {
        pause();
        isHeld = type === 'touchstart';
      },
      { passive: true },
    );
  }
}

function pause(): void {
  pausedUntil = Date.now() + PAUSE;
}

/** Both live as long as the app and find the strip anew each time. */
function keepTurning(): void {
  if (isTurning) return;
  isTurning = true;
  setInterval(() => {
    const strip = findStrip();
    if (!strip || strip.cards.length < 2 || document.hidden || Date.now() < pausedUntil) return;
    promoGo(strip, (nearest(strip) + 1) % strip.cards.length, true, true);
  }, TURN_EVERY);
  window.addEventListener('resize', () => {
    const strip = findStrip();
    if (strip?.cards.length) promoGo(strip, current, false, false);
  });
}
