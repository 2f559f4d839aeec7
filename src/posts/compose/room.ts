/** The desk: the composer, posts on their way, and posters. Fetched when the phone is idle. */
import { stopComposeAudioPreview } from '../../media/post-audio';
import './compose.css';
import '../posters/posters.css';
import { addActions } from '../../core/markup/act';
import { render } from '../../shell/page/render';
import { farewells } from '../../shell/state/belongings';
import { addPages } from '../../shell/state/pages';
import { posterActions } from '../posters/actions';
import { composeActions } from './actions';
import { keepUnfinishedPost, restoreComposeDraft } from './draft';
import { fillComposeField, readCompose, watchComposeField } from './field';
import { keepUnsent } from './give-up';
import { renderCompose } from './page';

addActions(composeActions);
addActions(posterActions);

addPages({
  compose: {
    draw: renderCompose,
    keep: readCompose,
    painted: fillComposeField,
    enter(left) {
      watchComposeField(left);
      left.addEventListener('abort', () => stopComposeAudioPreview());
      if (restoreComposeDraft()) render();
    },
  },
});

farewells.push(keepUnsent);
// The phone may end a page that nobody sees.
document.addEventListener('visibilitychange', () => {
  if (document.hidden) keepUnfinishedPost();
});
