import type { ActionTable } from '../../../core/markup/act';
import { byId } from '../../../core/markup/dom';
import { claimFlower } from './claim';
import { openGiftFlower } from './gift';
import { flowerRules } from './rules';
import { refreshFlowers } from './wallet';

export const flowerActions = {
  'flower-refresh': { run: () => void refreshFlowers(true) },
  'flower-claim': { run: (key) => void claimFlower(key ?? '') },
  'flower-gift': { run: (uid) => openGiftFlower(uid ?? '') },
  'flower-rules': { run: () => flowerRules() },
  'flower-tasks-anchor': {
    run: () => byId('flowerTasks')?.scrollIntoView({ behavior: 'smooth', block: 'start' }),
  },
} satisfies ActionTable;

type Table = typeof flowerActions;
declare module '../../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
