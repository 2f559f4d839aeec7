import { G } from '../../core/app';
import { inRoom, room } from '../../shell/room';

/** The door to Chinese chess. The game behind it is fetched when the phone is idle, or at the tap. */
const chess = room(() => import('./room'));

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
