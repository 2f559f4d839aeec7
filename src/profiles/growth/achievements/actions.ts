import type { ActionTable } from '../../../core/act';
import { showAchDetail } from './detail';
import { toggleAchievement } from './showcase';

export const achievementActions = {
  'ach-wall-detail': {
    run: (key, card) => showAchDetail(key ?? '', card?.dataset.uid ?? ''),
    sound: 'open',
  },
  'toggle-ach': { run: (key) => toggleAchievement(key ?? ''), sound: 'toggle' },
} satisfies ActionTable;

type Table = typeof achievementActions;
declare module '../../../core/act' {
  interface ActionRegistry extends Table {}
}
