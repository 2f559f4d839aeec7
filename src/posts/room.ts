/** What one asks about posts: fetched when somebody does. */
import { addActions } from '../core/act';
import { addPages } from '../shell/pages';
import { aboutActions } from './actions-about';
import { renderFavorites, renderMyPosts } from './list-pages';

addActions(aboutActions);

addPages({
  favorites: renderFavorites,
  myPosts: {
    draw: renderMyPosts,
    id: ({ postsUid }) => postsUid,
    hidesTabs: true,
    opensAtTop: 'entered',
  },
});

export { reportSheet, reportUserSheet } from './report';
