/** Posts: the community and its feed, cards, single posts and their comments, the composer. */
import { G } from '../core/app';
import { bindLongLists } from '../shell/long-list';
import { pages } from '../shell/pages';
import { renderCommunity } from './community-page';
import { toggleFav } from './favourites';
import {
  notePostsPulled,
  patchCommunityFeed,
  pollCommunity,
  resetPostsPoll,
  startPostsPoll,
} from './feed-poll';
import { renderFavorites, renderMyPosts } from './list-pages';
import { audioPlayerHTML, videoPlayerHTML } from './player-markup';
import { postHTML } from './post-card';
import { renderPostDetail } from './post-page';
import { recoverSendingPosts } from './recover-sending';
import { reportSheet, reportUserSheet } from './report';
import { sendComment } from './send-comment';

Object.assign(G, {
  postHTML,
  recoverSendingPosts,
  startPostsPoll,
  pollCommunity,
  resetPostsPoll,
  notePostsPulled,
  patchCommunityFeed,
  sendComment,
  toggleFav,
  reportSheet,
  reportUserSheet,
} satisfies Partial<typeof G>);

Object.assign(pages, {
  community: renderCommunity,
  postDetail: renderPostDetail,
  favorites: renderFavorites,
  myPosts: renderMyPosts,
  videoPlayerHTML,
  audioPlayerHTML,
} satisfies Partial<typeof pages>);

bindLongLists();
