import { G } from '../../core/base/app';
import { inRoom, room } from '../../shell/page/room';

/** The door to jungle chess. The game behind it is fetched when the hub of the games opens, or at the tap. */
export const jungle = room(() => import('./room'), { isRare: true });

G.Jungle = {
  open: ({ onClose } = {}) => inRoom(jungle, ({ enter }) => enter(onClose)),
  close: () => jungle.here?.close(),
  isOpen: () => jungle.here?.layer.isOpen() ?? false,
  pauseForBackground: () => jungle.here?.pauseForBackground(),
  resumeForBackground: () => jungle.here?.resumeForBackground(),
  showHistoryDetail: (i, { onClose } = {}) =>
    inRoom(jungle, ({ layer, enter, showHistoryDetail }) => {
      const isVisit = !layer.isOpen();
      if (isVisit) enter(onClose);
      showHistoryDetail(i, isVisit);
    }),
};
