import type { Page } from '../../shell/pages';

/** How the console behaves, also while it is still being fetched. Each tab is a page of its own. */
export const MANNERS = {
  hidesTabs: true,
  id: ({ adminTab }) => adminTab,
} as const satisfies Omit<Page, 'draw'>;
