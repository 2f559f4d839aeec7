/** Posts: the community and its feed, cards, single posts and their comments, the composer. */
import { addActions } from '../core/act';
import { G } from '../core/app';
import { QNL } from '../shell/callbacks';
import { bringCommentWords, keepCommentWords } from '../shell/comment-words';
import { markCommunitySeen } from '../shell/community-read';
import { bindLongLists } from '../shell/long-list';
import { addPages } from '../shell/pages';
import { initCommunityPromos } from '../shell/promos';
import { render } from '../shell/render';
import { ui } from '../shell/ui';
import { feedActions } from './actions';
import { postActions } from './actions-post';
import { renderCommunity } from './community-page';
import { onComment, onCommentDel } from './events/comments';
import { onLike } from './events/likes';
import { onPostDel, onPostReview, onPush } from './events/post-changes';
import { composeActions } from './compose/actions';
import { keepUnfinishedPost, restoreComposeDraft } from './compose/draft';
import { fillComposeField, readCompose, watchComposeField } from './compose/field';
import { renderCompose } from './compose/page';
import { toggleFav } from './favourites';
import {
  notePostsPulled,
  patchCommunityFeed,
  pollCommunity,
  resetPostsPoll,
  startPostsPoll,
} from './feed-poll';
import { isFeedWatched } from './feed-watched';
import { renderFavorites, renderMyPosts } from './list-pages';
import { postHTML } from './post-card';
import { renderPostDetail } from './post-page';
import { posterActions } from './posters/actions';
import { recoverSendingPosts } from './recover-sending';
import { reportSheet, reportUserSheet } from './report';
import { sendComment } from './send-comment';
import { restoreTopicRow } from './topic-row';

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

Object.assign(QNL, {
  onPush,
  onPostDel,
  onPostReview,
  onLike,
  onComment,
  onCommentDel,
} satisfies typeof QNL);

addActions(feedActions);
addActions(postActions);
addActions(composeActions);
addActions(posterActions);

addPages({
  community: {
    draw: renderCommunity,
    bars: () => ({ status: '#F5F7FA', darkIcons: true, foot: '#FFFFFF' }),
    seen() {
      if (!ui.guest) markCommunitySeen();
    },
    painted(isNew) {
      restoreTopicRow();
      initCommunityPromos(isNew);
    },
    isWatched: isFeedWatched,
  },
  postDetail: {
    draw: renderPostDetail,
    id: ({ postId }) => postId,
    hidesTabs: true,
    opensAtTop: 'entered',
    keep: keepCommentWords,
    painted(isNew) {
      if (isNew) bringCommentWords();
    },
    enter(left) {
      left.addEventListener('abort', () => {
        ui.replyTo = null;
      });
    },
  },
  compose: {
    draw: renderCompose,
    hidesTabs: true,
    keep: readCompose,
    painted: fillComposeField,
    enter(left) {
      watchComposeField(left);
      left.addEventListener('abort', () => G.stopComposeAudioPreview?.());
      if (restoreComposeDraft()) render();
    },
  },
  favorites: renderFavorites,
  myPosts: {
    draw: renderMyPosts,
    id: ({ postsUid }) => postsUid,
    hidesTabs: true,
    opensAtTop: 'entered',
  },
});

bindLongLists();

// The phone may end a page that nobody sees.
document.addEventListener('visibilitychange', () => {
  if (document.hidden) keepUnfinishedPost();
});
