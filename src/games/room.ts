/** The hub of the games with gomoku, fetched when somebody wants to play. */
// The games in the order of the hub.
import './mbti/entry';
import './gomoku/entry';
import './chess/entry';
import './mine/entry';
import './jungle/entry';

import './gomoku/actions';
import './hub/actions';

import { G } from '../core/base/app';
import { grantCoins } from '../hut/coins/wallet';
import { gomokuMusic } from './gomoku/music';
import { gomokuCoins } from './gomoku/reward';
import { layer } from './hub/layer';
import { stage } from './hub/stage';
import { followPage } from './shared/music';

export const { pauseForBackground, resumeForBackground } = followPage(
  gomokuMusic,
  () =>
    layer.isOpen() &&
    stage.bgmOn &&
    (stage.view === 'pick' || stage.view === 'game') &&
    // Its records are opened from below the board.
    !G.Jungle?.isOpen?.(),
);

/** For the hut, where the member can claim them, too. */
export const claimCoins = (amount: number) => gomokuCoins.claim(amount, grantCoins);

export { showGomoku } from './gomoku/actions';
export { layer } from './hub/layer';
export { fetchGames, showHub } from './hub/open';
