import type { Quality } from '../../../core/rules/achievements';

/** The ground of a medal says the quality by its shape: a disc, a blossom, a wreath. On a grid of 48. */
export const GROUNDS: Readonly<Record<Quality, string>> = {
  rare: '<circle cx="24" cy="24" r="22.5" fill="var(--c)"/><circle cx="24" cy="24" r="19.6" fill="none" stroke="var(--rim)" stroke-width="1" opacity=".5"/>',
  legend:
    '<path d="M24 3A9.2 9.2 0 0 1 38.85 9.15A9.2 9.2 0 0 1 45 24A9.2 9.2 0 0 1 38.85 38.85A9.2 9.2 0 0 1 24 45A9.2 9.2 0 0 1 9.15 38.85A9.2 9.2 0 0 1 3 24A9.2 9.2 0 0 1 9.15 9.15A9.2 9.2 0 0 1 24 3z" fill="var(--rim)"/><path d="M24 5.6A8.1 8.1 0 0 1 37.01 10.99A8.1 8.1 0 0 1 42.4 24A8.1 8.1 0 0 1 37.01 37.01A8.1 8.1 0 0 1 24 42.4A8.1 8.1 0 0 1 10.99 37.01A8.1 8.1 0 0 1 5.6 24A8.1 8.1 0 0 1 10.99 10.99A8.1 8.1 0 0 1 24 5.6z" fill="var(--c)"/>',
  myth: '<path d="M24 2.4A6 6 0 0 1 34.8 5.29A6 6 0 0 1 42.71 13.2A6 6 0 0 1 45.6 24A6 6 0 0 1 42.71 34.8A6 6 0 0 1 34.8 42.71A6 6 0 0 1 24 45.6A6 6 0 0 1 13.2 42.71A6 6 0 0 1 5.29 34.8A6 6 0 0 1 2.4 24A6 6 0 0 1 5.29 13.2A6 6 0 0 1 13.2 5.29A6 6 0 0 1 24 2.4z" fill="var(--rim)"/><circle cx="24" cy="24" r="19.8" fill="var(--c)"/><g fill="var(--rim)" opacity=".75"><circle cx="28.63" cy="6.71" r="0.8"/><circle cx="36.66" cy="11.34" r="0.8"/><circle cx="41.29" cy="19.37" r="0.8"/><circle cx="41.29" cy="28.63" r="0.8"/><circle cx="36.66" cy="36.66" r="0.8"/><circle cx="28.63" cy="41.29" r="0.8"/><circle cx="19.37" cy="41.29" r="0.8"/><circle cx="11.34" cy="36.66" r="0.8"/><circle cx="6.71" cy="28.63" r="0.8"/><circle cx="6.71" cy="19.37" r="0.8"/><circle cx="11.34" cy="11.34" r="0.8"/><circle cx="19.37" cy="6.71" r="0.8"/></g>',
};
