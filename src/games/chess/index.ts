import { G } from '../../core/app';
import { inRoom, room } from '../../shell/room';

/** The door to Chinese chess. The room behind it puts the whole game in its place. */
const chess = room(() => import('./room'));

G.Chess = {
  ready: false,
  open: (options) => inRoom(chess, () => G.Chess?.open(options)),
  close: () => {},
  isOpen: () => false,
};
