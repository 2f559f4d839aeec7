/** The door to the games. What the hut asks of them is answered before they have been fetched. */
import { G } from '../core/app';
import { inRoom, room } from '../shell/room';
import './chess/index';
import './jungle/index';
import './mine/index';
import { coinPending, gomokuCoins } from './gomoku/reward';

const games = room(() => import('./room'));

G.Games = {
  open: () => inRoom(games, ({ showHub }) => showHub()),
  gomoku: () => inRoom(games, ({ showGomoku }) => showGomoku()),
  close: () => games.here?.layer.close(),
  isOpen: () => games.here?.layer.isOpen() ?? false,
  history: () => games.here?.gomokuHistory() ?? [],
  coinPending,
  claimCoins: gomokuCoins.claim,
  pauseForBackground: () => games.here?.pauseForBackground(),
  resumeForBackground: () => games.here?.resumeForBackground(),
};
