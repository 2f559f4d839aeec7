/** The door to the games. What the hut asks of them is answered before they have been fetched. */
import { G } from '../core/app';
import { fetchRoomsWhenIdle, inRoom, room } from '../shell/room';
import { chess } from './chess/index';
import { gomokuHistory } from './gomoku/history';
import { coinPending, gomokuCoins } from './gomoku/reward';
import { jungle } from './jungle/index';
import { mine } from './mine/index';

const games = room(() => import('./room'));

G.Games = {
  open() {
    inRoom(games, ({ showHub }) => showHub());
    // Whoever looks at the hub is about to choose one.
    void fetchRoomsWhenIdle([chess, jungle, mine]);
  },
  gomoku: () => inRoom(games, ({ showGomoku }) => showGomoku()),
  close: () => games.here?.layer.close(),
  isOpen: () => games.here?.layer.isOpen() ?? false,
  history: gomokuHistory,
  coinPending,
  claimCoins: gomokuCoins.claim,
  pauseForBackground: () => games.here?.pauseForBackground(),
  resumeForBackground: () => games.here?.resumeForBackground(),
};
