/** The hub of the games with gomoku, fetched when somebody wants to play. */
// The wallet comes along with whoever pays into it.
import '../hut/offer';

// The games in the order of the hub.
import './mbti/entry';
import './gomoku/entry';
import './chess/entry';
import './mine/entry';
import './jungle/entry';

import './gomoku/actions';
import './hub/actions';

import { G } from '../core/app';
import { gomokuMusic } from './gomoku/music';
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

export { showGomoku } from './gomoku/actions';
export { layer } from './hub/layer';
export { fetchGames, showHub } from './hub/open';
