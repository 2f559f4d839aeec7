import { G } from '../../core/base/app';
import { inRoom, room } from '../../shell/page/room';

/** The door to Chinese chess. The game behind it is fetched when the hub of the games opens, or at the tap. */
export const chess = room(() => import('./room'), { isRare: true });

G.Chess = {
  get ready() {
    return chess.here !== null;
  },
  open: ({ onClose } = {}) => inRoom(chess, ({ open }) => open(onClose)),
  close: () => chess.here?.close(),
  isOpen: () => chess.here?.layer.isOpen() ?? false,
  pauseForBackground: () => chess.here?.pauseForBackground(),
  resumeForBackground: () => chess.here?.resumeForBackground(),
  _test: () => chess.here?.hooks,
};
