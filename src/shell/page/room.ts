import { hasNewRelease } from '../../core/base/bring';
import { type Action, type ActionName, actionNamed, addActions } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { clearWay } from '../frame/clear-way';
import { openDialog } from '../frame/dialog';
import { navBar } from '../frame/nav-bar';
import { hideWait, showWait } from '../frame/wait';
import { addPages, type Page } from '../state/pages';
import type { View } from '../state/views';
import { enterAnew, render } from './render';
import { addLoader, failedHTML } from './source';

/**
 * A large room stands apart from the first script and is fetched when the phone is idle, or at the tap.
 * Its door (`index.ts`) holds what must be known before: names of pages, openers, what others may ask.
 * Its pages and actions register themselves when the room loads, with `addPages` and `addActions`.
 *
 *   export const hut = room(() => import('./room'));
 *   comingPages(hut, { zhiri: { hidesTabs: true } });
 *   comingActions(hut, ['open-zhiri']);
 */
export interface Room<T> {
  /** Null until it has been fetched. */
  readonly here: T | null;
  fetch(): Promise<T>;
}

const rooms: Room<unknown>[] = [];
/** Those that idle phones fetch before anybody asks. */
const expected: Room<unknown>[] = [];

/** A rare one, which few enter on most days, waits for the tap. */
export function room<T>(load: () => Promise<T>, { isRare = false } = {}): Room<T> {
  let here: T | null = null;
  let coming: Promise<T> | null = null;
  const made: Room<T> = {
    get here() {
      return here;
    },
    fetch() {
      coming ??= load().then(
        (loaded) => {
          here = loaded;
          return loaded;
        },
        (error: unknown) => {
          // The next tap tries again.
          coming = null;
          throw error;
        },
      );
      return coming;
    },
  };
  rooms.push(made);
  if (!isRare) expected.push(made);
  return made;
}

/** Uses the room at once when it is here. Else the member sees that it comes, and may try again. */
export function inRoom<T>(from: Room<T>, use: (room: T) => void, isAgain = false): void {
  if (from.here !== null) {
    use(from.here);
    return;
  }
  const wait = showWait();
  from.fetch().then(
    (loaded) => {
      // Whoever went on meanwhile is not torn back.
      if (hideWait(wait)) use(loaded);
    },
    async () => {
      const isOver = isAgain && (await hasNewRelease());
      if (!hideWait(wait)) return;
      if (isOver) startAnew();
      else askToRetry(() => inRoom(from, use, true));
    },
  );
}

/** The server's files fit another release. Only a tap leads here: by itself the page might start anew for ever. */
function startAnew(): void {
  clearWay(() => location.reload());
}

function askToRetry(again: () => void): void {
  openDialog({
    title: '没有加载出来',
    desc: '请检查网络后再试一次。',
    okText: '重新加载',
    cancelText: '取消',
    afterClose: again,
  });
}

/** Where an action is that no door names: one of the rooms that are still to come knows it, or nobody does. */
export function roomWith(action: string): Room<void> {
  return {
    here: null,
    async fetch() {
      let trouble: unknown;
      for (const one of rooms) {
        if (actionNamed(action)) return;
        await one.fetch().catch((error: unknown) => (trouble = error));
      }
      if (trouble && !actionNamed(action)) throw trouble;
    },
  };
}

type Manners = Omit<Page, 'draw' | 'enter'>;

/** Pages of a room that may still have to come: their shape stands until then. */
export function comingPages<T>(from: Room<T>, views: Partial<Record<View, Manners>>): void {
  for (const [view, manners] of Object.entries(views)) {
    const name = `page ${view}`;
    let hasFailed = false;
    const say = (failed: boolean): void => {
      if (failed === hasFailed) return;
      hasFailed = failed;
      render();
    };
    addPages({
      [view]: {
        ...manners,
        draw: () => comingHTML(manners, hasFailed ? failedHTML(name, '') : SPINNER),
        enter(left) {
          const load = (isAgain: boolean): void => {
            say(false);
            from.fetch().then(
              () => {
                if (left.aborted) return;
                enterAnew();
                render();
              },
              async () => {
                const isOver = isAgain && (await hasNewRelease());
                if (left.aborted) return;
                say(true);
                if (isOver) startAnew();
              },
            );
          };
          addLoader(name, () => load(true));
          load(false);
        },
      } satisfies Page,
    });
  }
}

/** Controls that stand outside of their room: the first tap fetches it. */
export function comingActions<T>(
  from: Room<T>,
  names: readonly ActionName[],
  manners: Pick<Action, 'guest'> = {},
): void {
  for (const name of names) {
    const run: Action['run'] = (...tap) => inRoom(from, () => actionNamed(name)?.run(...tap));
    addActions({ [name]: { ...manners, run } });
  }
}

const SPINNER = html`<span class="spin" role="status" aria-label="正在加载"></span>`;

/** Where no tab leads away, the way back is there from the beginning. */
function comingHTML({ hidesTabs }: Manners, state: Markup): Markup {
  return html`<div class="page room-coming">${hidesTabs && navBar('')}${state}</div>`;
}

/** When nobody needs the phone. Not every web view can tell. */
export function whenIdle(step: () => void): void {
  if (window.requestIdleCallback) window.requestIdleCallback(() => step());
  else setTimeout(step, 600);
}

/** One after another. A bad line is no matter: the tap asks again. */
export async function fetchRoomsWhenIdle(
  wanted: readonly Room<unknown>[] = expected,
): Promise<void> {
  for (const one of wanted) {
    await new Promise<void>(whenIdle);
    await one.fetch().catch(() => {});
  }
}
