import type { ActionTable } from '../../core/markup/act';
import { closeOverlay } from '../../shell/frame/overlay';
import { askForPoster, copyPosterLink, savePoster } from './pass-on';

/** Pictures to pass on outside the app. */
export const posterActions = {
  'make-poster': { run: () => askForPoster('invite') },
  'score-poster': { run: () => askForPoster('score') },
  'support-recommend': { run: () => askForPoster('app') },
  'poster-save': { run: () => savePoster() },
  'poster-copy': { run: () => copyPosterLink() },
  'poster-cancel': { run: () => closeOverlay() },
} satisfies ActionTable;

type Table = typeof posterActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
