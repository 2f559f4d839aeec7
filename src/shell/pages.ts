import { G } from '../core/app';
import type { Markup } from '../core/html';
import type { View } from './views';

/** Draws one whole screen from `ui` and the stored document. It changes neither. */
export type PageFunction = () => Markup;

/** Drawing tools that other scripts reach through the registry, each declared by its owner. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the owners of its members
export interface PageTools {}

export type Pages = Partial<Record<View, PageFunction>> & Partial<PageTools>;

/** View name → the function that draws it. Every room adds its own when it loads. */
export const pages: Pages = {};

declare module '../core/app' {
  interface App {
    pages?: Pages;
  }
}
G.pages = pages;
