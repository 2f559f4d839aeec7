import type { ActionTable } from '../../../core/markup/act';
import { showAchDetail } from './detail';
import { toggleAchievement } from './showcase';

export const achievementActions = {
  'ach-wall-detail': {
    run: (key, card) => showAchDetail(key ?? '', card?.dataset.uid ?? ''),
  },
  'toggle-ach': { run: (key) => toggleAchievement(key ?? '') },
} satisfies ActionTable;

type Table = typeof achievementActions;
declare module '../../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
