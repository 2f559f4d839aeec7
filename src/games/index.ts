/** The door to the games. What the hut asks of them is answered before they have been fetched. */
import './chess/index';
import './jungle/index';
import './mine/index';
import { G } from '../core/base/app';
import { inRoom, room } from '../shell/page/room';
import { gomokuHistory } from './gomoku/history';
import { coinPending } from './gomoku/reward';

const games = room(() => import('./room'));

G.Games = {
  open() {
    inRoom(games, ({ showHub, fetchGames }) => {
      showHub();
      fetchGames();
    });
  },
  gomoku: () => inRoom(games, ({ showGomoku }) => showGomoku()),
  close: () => games.here?.layer.close(),
  isOpen: () => games.here?.layer.isOpen() ?? false,
  history: gomokuHistory,
  coinPending,
  claimCoins: (amount) =>
    games.here?.claimCoins(amount) ?? games.fetch().then(({ claimCoins }) => claimCoins(amount)),
  pauseForBackground: () => games.here?.pauseForBackground(),
  resumeForBackground: () => games.here?.resumeForBackground(),
};
