import type { Page } from '../shell/pages';
import type { View } from '../shell/views';

/** How the pages of the foyer behave, also while they are still being fetched. */
export const MANNERS = {
  activity: { opensAtTop: 'always' },
  support: {},
  thanks: {
    hidesTabs: true,
    bars: () => ({ status: '#071426', darkIcons: false, foot: '#FFFFFF' }),
  },
  finale: {},
  tools: { hidesTabs: true },
  about: { hidesTabs: true },
} satisfies Partial<Record<View, Omit<Page, 'draw' | 'enter'>>>;
