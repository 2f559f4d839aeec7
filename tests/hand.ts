import { expect, type Locator, type Page } from '@playwright/test';

/** How members touch the screen: what the browser's own taps cannot do. */

export interface Finger {
  moveBy(x: number, y: number): Promise<void>;
  /** Another finger taps so far from this one, which stays where it is. */
  tapBeside(x: number, y: number): Promise<void>;
  lift(): Promise<void>;
}

/**
 * Runs in the page. A test taps the next thing before any hand could, and the app would take that for a
 * double tap; the second half of a real one comes late on a busy machine. By the clock of its events each
 * tap comes when a member's would.
 */
export function tapLikeAHand(): void {
  const clock = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp')?.get;
  const page = globalThis as { isSecondTap?: boolean };
  let ahead = 0;
  let last = 0;
  addEventListener(
    'pointerdown',
    (event) => {
      ahead += page.isSecondTap ? last + 100 - event.timeStamp : 500;
      page.isSecondTap = false;
      last = event.timeStamp;
    },
    true,
  );
  Object.defineProperty(Event.prototype, 'timeStamp', {
    get() {
      return clock?.call(this) + ahead;
    },
  });
}

/** With times of its own: a busy machine cannot tap fast enough. */
export async function tapTwice(page: Page, target: Locator): Promise<void> {
  const at = await middleOf(target);
  // What has just come up may not take a touch yet.
  await expect.poll(() => target.evaluate(isOnTop, at)).toBe(true);
  const screen = await page.context().newCDPSession(page);
  const start = Date.now() / 1000;
  for (const [i, type] of (
    ['touchStart', 'touchEnd', 'touchStart', 'touchEnd'] as const
  ).entries()) {
    const touchPoints = type === 'touchStart' ? [at] : [];
    if (i === 2) await page.evaluate(() => Object.assign(globalThis, { isSecondTap: true }));
    await screen.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: start + i / 20 });
  }
}

/** Runs in the page. */
function isOnTop(element: Element, { x, y }: { x: number; y: number }): boolean {
  return element.contains(document.elementFromPoint(x, y));
}

async function middleOf(target: Locator): Promise<{ x: number; y: number }> {
  await target.scrollIntoViewIfNeeded();
  const at = await placeOf(target);
  if (await target.evaluate(isOnTop, at)) return at;
  // It lies beneath the tab bar.
  await target.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  return placeOf(target);
}

async function placeOf(target: Locator): Promise<{ x: number; y: number }> {
  const box = await target.boundingBox();
  if (!box) throw new Error('phone: this cannot be touched, it is not on the screen');
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

export async function putFinger(page: Page, target: Locator): Promise<Finger> {
  const at = { ...(await middleOf(target)), id: 0 };
  const screen = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd') =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [at] });
  await send('touchStart');
  return {
    async moveBy(x, y) {
      at.x += x;
      at.y += y;
      await send('touchMove');
    },
    async tapBeside(x, y) {
      const other = { x: at.x + x, y: at.y + y, id: 1 };
      for (const [type, touchPoints] of [
        ['touchStart', [at, other]],
        ['touchEnd', [other]],
      ] as const) {
        await screen.send('Input.dispatchTouchEvent', { type, touchPoints: [...touchPoints] });
      }
    },
    async lift() {
      await send('touchEnd');
      await screen.detach();
    },
  };
}
