import type { ActionTable } from '../../core/act';
import { go } from '../../shell/navigate';
import { room } from '../../shell/room';

export const growth = room(() => import('./room'));

/** The ways into these pages, wherever they begin. */
export const growthActions = {
  level: { run: () => go('level') },
} satisfies ActionTable;

type Table = typeof growthActions;
declare module '../../core/act' {
  interface ActionRegistry extends Table {}
}
