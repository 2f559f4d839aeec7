import type { Page } from '../../shell/pages';
import type { View } from '../../shell/views';

/** How these pages behave, also while they are still being fetched. */
export const MANNERS = {
  level: { hidesTabs: true },
  achievements: { hidesTabs: true },
  flowers: { hidesTabs: true },
  birthday: { hidesTabs: true },
  birthdayZone: { hidesTabs: true, opensAtTop: 'always' },
} satisfies Partial<Record<View, Omit<Page, 'draw' | 'enter'>>>;
