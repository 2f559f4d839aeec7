import { expect } from './fixture';
import { CARDS, type Card, type Layer, named, OTHERS, SCREENS, WORDS } from './layers';
import type { Phone } from './phone';

/**
 * What lies over the page from the lowest to the one on top, with the cards that a page or a screen shows over
 * itself. If the last cannot be used, or not alone, this says so at the end.
 */
export const lying = ({ page }: Phone): Promise<string[]> =>
  page.evaluate(() => {
    const heightOf = (one: HTMLElement) => Number(one.style.zIndex);
    const layers = [
      ...document.querySelectorAll<HTMLElement>('#frame > [role="dialog"], .qnl-video-max'),
    ]
      .filter((one) => !one.hidden && one.style.pointerEvents !== 'none')
      .sort((one, other) => heightOf(one) - heightOf(other));
    const withCards = (box: Element) => [box, ...box.querySelectorAll('[aria-modal="true"]')];
    const all = [...document.querySelectorAll('#stage'), ...layers].flatMap(withCards).slice(1);
    const names = all.map((one) => one.getAttribute('aria-label') ?? one.classList[0] ?? '');
    const top = all.at(-1);
    if (!top) return names;

    const say = (trouble: string, one?: Element | null) =>
      names.push(`${trouble} ${one?.outerHTML.slice(0, 100)}`);
    const { x, y, width, height } = top.getBoundingClientRect();
    const touched = document.elementFromPoint(x + width / 2, y + height / 2);
    if (!top.contains(touched)) say('hidden by', touched);
    // Emoji are chosen while the keyboard stays with the page.
    if (!layers.length || top.matches('[data-keep-focus]')) return names;
    const { activeElement: focused, body } = document;
    if (focused !== body && !top.contains(focused)) say('typing in', focused);
    const read = document.querySelectorAll(
      '#frame > :not(.toast):not(.mask):not([aria-hidden="true"])',
    );
    const beside = [...read].find((one) => !one.contains(top) && one.getClientRects().length);
    if (beside) say('also read out:', beside);
    return names;
  });

const FIELDS = new Map([...SCREENS, ...CARDS, ...OTHERS].map(({ name, field }) => [name, field]));

/** How long what has just come up takes no touch that was meant for something else. */
const REST = 500;

/** Brings it up as a member would. */
export async function open(phone: Phone, layer: Layer | Card): Promise<void> {
  const screen = 'over' in layer ? named(layer.over) : layer;
  await uncover(phone, screen.name);
  if ('open' in screen) await screen.open(phone);
  await comesUp(phone, [screen.name, ...cardsOf(screen.name)]);
  await uncover(phone, screen.name);
  for (const tap of 'over' in layer ? layer.taps : []) {
    const control = phone.page.locator(tap).first();
    await control.waitFor();
    await phone.page.clock.runFor(REST);
    await phone.tap(control);
  }
  await comesUp(phone, [layer.name]);
}

export const cardsOf = (screen: string): string[] =>
  CARDS.flatMap(({ over, name }) => (over === screen ? [name] : []));

/** Lets time pass until one of these lies on top. */
async function comesUp(phone: Phone, names: readonly string[]): Promise<void> {
  await expect(async () => {
    await phone.page.clock.runFor(100);
    expect(names).toContain((await lying(phone)).at(-1));
  }).toPass({ intervals: [20] });
}

/** What was opened over the uppermost screen stays there when the screen is asked for again. */
async function uncover(phone: Phone, screen: string): Promise<void> {
  while (coverOf(screen, await lying(phone)).length) await close(phone);
}

/** What lies over this screen, if it is the uppermost one. */
export function coverOf(screen: string, names: readonly string[]): string[] {
  const above = names.slice(names.indexOf(screen) + 1);
  const isUppermost = !SCREENS.some(({ name }) => above.includes(name));
  return names.includes(screen) && isUppermost ? above : [];
}

/** With the back key, which closes what lies on top, and nothing else. On a keyboard Escape does the same. */
export async function close(phone: Phone, key: 'back' | 'Escape' = 'back'): Promise<void> {
  const before = await lying(phone);
  await findWords(phone, before.at(-1));
  if (key === 'Escape') await phone.page.keyboard.press(key);
  else expect(await phone.shell.back()).toBe(true);
  await phone.page.clock.runFor(REST);
  expect(await lying(phone)).toEqual(before.slice(0, -1));
}

/** Nothing that was written in it is gone. */
export async function findWords({ page }: Phone, name = ''): Promise<void> {
  const field = FIELDS.get(name);
  if (field) await expect(page.locator(field)).toHaveValue(WORDS);
}
