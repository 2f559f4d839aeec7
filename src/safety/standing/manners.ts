/** How the pages behave, also while they are still being fetched. */
export const MANNERS = {
  security: { hidesTabs: true, opensAtTop: 'entered' },
  clean: { hidesTabs: true, opensAtTop: 'entered' },
} as const;
