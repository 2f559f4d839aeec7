/** Posts: the community and its feed, cards, single posts and their comments, the composer. */
import { G } from '../core/app';
import { pages } from '../shell/pages';
import { renderCommunity } from './community-page';
import {
  notePostsPulled,
  patchCommunityFeed,
  pollCommunity,
  resetPostsPoll,
  startPostsPoll,
} from './feed-poll';
import { bindFeedWindow } from './feed-window';
import { renderFavorites, renderMyPosts } from './list-pages';
import { audioPlayerHTML, videoPlayerHTML } from './player-markup';
import { postHTML } from './post-card';
import { recoverSendingPosts } from './recover-sending';

Object.assign(G, {
  postHTML,
  recoverSendingPosts,
  startPostsPoll,
  pollCommunity,
  resetPostsPoll,
  notePostsPulled,
  patchCommunityFeed,
} satisfies Partial<typeof G>);

Object.assign(pages, {
  community: renderCommunity,
  favorites: renderFavorites,
  myPosts: renderMyPosts,
  videoPlayerHTML,
  audioPlayerHTML,
} satisfies Partial<typeof pages>);

bindFeedWindow();
