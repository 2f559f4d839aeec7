import { G } from '../../core/base/app';
import { type Markup, NOTHING } from '../../core/markup/html';
import type { Ui } from './ui';
import type { View } from './views';

/** Draws one whole screen from `ui` and the stored document. It changes neither. */
export type PageFunction = () => Markup;

/** The phone paints its own bars; each page melts out of these colours. */
export interface Bars {
  status: string;
  darkIcons: boolean;
  foot: string;
}

/** A screen and how it behaves. The shell asks the page and never compares names. */
export interface Page {
  draw: PageFunction;
  /**
   * What tells two pages of this view apart, such as the open chat: neither typed text nor a scroll
   * position may pass from one to the other.
   */
  id?(of: Ui): string | null | undefined;
  hidesTabs?: true;
  /** Whenever it comes up, or only when it is entered: then the way back leads to where one was. */
  opensAtTop?: 'always' | 'entered';
  /** The phone's own bars; white ones when not given. */
  bars?(): Bars;
  /** Its head runs up under the phone's status bar. */
  headUnderBar?: true;
  /** The back key while nothing lies over the page. False: the app has nothing left to close. */
  back?(): boolean;
  /** The page is asked before anything that lies over it, also when the member swipes back. */
  ownsWayBack?: true;
  /**
   * The page has come up. Whatever it starts ends with the signal, when another page takes its place.
   */
  enter?(left: AbortSignal): void;
  /** What members type into its fields, by their ids, as they type. */
  typed?: Readonly<Record<string, (words: string) => void>>;
  /** What the keyboard's Enter does in its fields, by their ids. In others it is part of the text. */
  sends?: Readonly<Record<string, () => unknown>>;
  /** Takes over what stands in its fields, before it is written again or leaves the stage. */
  keep?(page: string): void;
  /** The member is about to see it, also as it changes: what it shows counts as read. */
  seen?(): void;
  /** It stands as `ui` says; `isNew` when it has just come up. */
  painted?(isNew: boolean): void;
  /** Something on it is being watched: what comes by itself waits. */
  isWatched?(): boolean;
  /** The list whose end is followed, for pages that do not scroll as a whole. */
  follows?: { list: string; within: number };
}

/** Drawing tools that other scripts reach through the registry, each declared by its owner. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the owners of its members
export interface PageTools {}

export type Pages = Partial<Record<View, PageFunction>> & Partial<PageTools>;

/** View name → the function that draws it. */
export const pages: Pages = {};

const manners = new Map<View, Page>();

/**
 * Every room adds its own when it loads. What its door has said of a page before holds on, so that nobody
 * says it twice.
 */
export function addPages(table: Partial<Record<View, Page | PageFunction>>): void {
  for (const [name, one] of Object.entries(table)) {
    const view = name as View;
    const page = typeof one === 'function' ? { draw: one } : one;
    // Fetching the room was the door's own business.
    const { enter: _, ...known } = manners.get(view) ?? page;
    pages[view] = page.draw;
    manners.set(view, { ...known, ...page });
  }
}

const NO_PAGE: Page = { draw: () => NOTHING };

/** A view without a page of its own shows the messages. */
export function pageOf(view: View): Page {
  return manners.get(view) ?? manners.get('messages') ?? NO_PAGE;
}

declare module '../../core/base/app' {
  interface App {
    pages?: Pages;
  }
}
G.pages = pages;
