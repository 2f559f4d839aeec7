import { G } from '../../core/base/app';
import { inRoom, room } from '../../shell/page/room';

/** The door to the minesweeper race. The game behind it is fetched when the hub of the games opens, or at the tap. */
export const mine = room(() => import('./room'), { isRare: true });

G.Mine = {
  open: () => inRoom(mine, ({ layer }) => layer.open()),
  close: () => mine.here?.layer.close(),
  isOpen: () => mine.here?.layer.isOpen() ?? false,
  pauseForBackground: () => mine.here?.pauseForBackground(),
  resumeForBackground: () => mine.here?.resumeForBackground(),
};
