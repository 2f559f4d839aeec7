/** What members earn: levels, achievements, flowers, birthdays, frames and titles. Fetched when idle. */
import { addActions } from '../../core/act';
import { G } from '../../core/app';
import { addDemo } from '../../core/demo';
import { comingPages, inRoom } from '../../shell/room';
import { growth, growthActions } from './actions';
import { clearDecor, decorEquipped } from './decoration/worn';
import { MANNERS } from './manners';

addActions(growthActions);
comingPages(growth, MANNERS);

for (const path of ['/api/frames', '/api/titles']) {
  addDemo(path, () => import('./decoration/demo'));
}

G.clearDecor = clearDecor;
G.decorEquipped = decorEquipped;
G.Frames = {
  open: (tab) => inRoom(growth, ({ openDecoration }) => openDecoration(tab)),
  close: () => growth.here?.closeDecoration(),
  isOpen: () => growth.here?.isDecorationOpen() ?? false,
  get ready() {
    return growth.here !== null;
  },
};
