/** Posts: the community and its feed, cards, single posts and their comments, the composer. */

import { G } from '../core/base/app';
import { Store } from '../core/document/store';
import { addActions } from '../core/markup/act';
import { addMenus } from '../shell/page/hold';
import { bindLongLists } from '../shell/page/long-list';
import { comingActions, comingPages, room } from '../shell/page/room';
import { QNL } from '../shell/start/callbacks';
import { markCommunitySeen } from '../shell/state/community-read';
import { addPages } from '../shell/state/pages';
import { ui } from '../shell/state/ui';
import { commentField } from '../shell/words/comment-words';
import { about, openCommentMenu, openPostMenu } from './about';
import { feedActions } from './actions';
import { postActions } from './actions-post';
import { forgetOthersPicks, unsent } from './comment-draft';
import { renderCommunity } from './community-page';
import { onComment, onCommentDel } from './events/comments';
import { onLike } from './events/likes';
import { onPostDel, onPostReview, onPush } from './events/post-changes';
import { notePostsPulled, pollCommunity, resetPostsPoll, startPostsPoll } from './feed-poll';
import { isFeedWatched } from './feed-watched';
import { refreshOlderPost } from './older-post';
import { renderPostDetail } from './post-page';
import { initCommunityPromos } from './promos';
import { recoverSendingPosts } from './recover-sending';
import { sendComment } from './send-comment';
import { restoreTopicRow } from './topic-row';

comingPages(about, {
  favorites: {},
  myPosts: { id: ({ postsUid }) => postsUid, hidesTabs: true, opensAtTop: 'entered' },
});
comingActions(about, ['post-likes', 'flower-detail', 'my-posts', 'favorites', 'report-user']);

comingActions(about, ['v-info'], { guest: true });

Object.assign(G, {
  recoverSendingPosts() {
    recoverSendingPosts();
    // The desk puts their words away when the session ends, which may be soon.
    const hasFailed = Store.get().posts.some(({ sendError }) => sendError);
    if (hasFailed) desk.fetch().catch(() => {});
  },
  startPostsPoll,
  pollCommunity,
  resetPostsPoll,
  notePostsPulled,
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
    enter: (left) => G.SV?.attendCard?.(left),
  },
  postDetail: {
    draw: renderPostDetail,
    id: ({ postId }) => postId,
    hidesTabs: true,
    opensAtTop: 'entered',
    sends: { cmInput: sendComment },
    seen: forgetOthersPicks,
    keep: commentField.keep,
    painted: commentField.painted,
    enter(left) {
      void refreshOlderPost();
      left.addEventListener('abort', () => {
        if (!unsent.has(ui.picksFor)) ui.replyTo = null;
      });
    },
  },
});

addMenus({ post: openPostMenu, comment: openCommentMenu });

bindLongLists();

/** Where posts are written, and posters drawn. */
const desk = room(() => import('./compose/room'));
comingPages(desk, { compose: { hidesTabs: true } });
comingActions(desk, [
  'cancel-upload',
  'retry-post',
  'make-poster',
  'score-poster',
  'support-recommend',
]);
