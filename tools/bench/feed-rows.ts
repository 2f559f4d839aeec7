import { COMMENTS, POSTS } from './community';
import type { Desk } from './desk';
import { costOfSamePage, holdMarkup, type Row, ratio, showMarkup } from './rows';

export function feedRows(desk: Desk): Row[] {
  const { app, bare, server, talkedAbout } = desk;
  const goTo = (tab: 'messages' | 'community') => app.run(({ G }, to) => G.app.switchTab(to), tab);
  const samePage = () => costOfSamePage(desk);

  /** Lets the server's news reach the feed, as every few seconds. */
  const poll = () =>
    app.cost(async ({ G }) => {
      Object.assign(G.ui, { lastScrollAt: 0, lastInputAt: 0 });
      G.resetPostsPoll();
      await G.pollCommunity();
    });

  return [
    {
      job: `open the community with ${POSTS} posts`,
      unit: '×',
      most: 1.3,
      async measure() {
        await goTo('messages');
        return ratio(
          app.cost(({ G }) => G.app.switchTab('community')),
          samePage,
        );
      },
    },
    {
      job: '… repaint it when every card has changed',
      unit: '×',
      most: 1.3,
      async measure() {
        await goTo('community');
        const repaint = app.cost(({ G }) => {
          for (const post of [...G.Store.get().posts, ...(G.ui.postsOlder ?? [])]) post.likes++;
          G.app.render();
        });
        return ratio(repaint, samePage);
      },
    },
    {
      job: '… repaint it when nothing has changed',
      unit: '×',
      most: 0.2,
      async measure() {
        await goTo('community');
        return ratio(
          app.cost(({ G }) => G.app.render()),
          samePage,
        );
      },
    },
    {
      job: '… a poll that changes nothing',
      unit: 'writes',
      most: 0,
      async measure() {
        await goTo('community');
        // The rows above have changed what this phone holds.
        await poll();
        return app.run(async ({ G, document }) => {
          let writes = 0;
          const watch = new MutationObserver((changes) => {
            writes += changes.length;
          });
          const all = { subtree: true, childList: true, attributes: true, characterData: true };
          watch.observe(document, all);
          Object.assign(G.ui, { lastScrollAt: 0, lastInputAt: 0 });
          G.resetPostsPoll();
          await G.pollCommunity();
          await new Promise(requestAnimationFrame);
          watch.disconnect();
          return writes;
        });
      },
    },
    {
      job: '… a poll that changes one card',
      unit: '×',
      most: 2,
      async measure() {
        await goTo('community');
        const post = server.world.posts[5];
        if (post) post.crowd++;
        const cost = await poll();
        const likes = await app.run(({ G }, id) => G.Store.findPost(id)?.likes, post?.id ?? '');
        if (likes !== (post?.likes.length ?? 0) + (post?.crowd ?? 0))
          throw new Error('bench: no poll');

        await bare.run(holdMarkup, await app.run(({ stage }) => stage.innerHTML));
        await bare.run(showMarkup);
        return (
          cost /
          (await bare.cost(async ({ document }) => {
            const headers = { Authorization: `Bearer ${localStorage['qnl.tk']}` };
            await (await fetch('api/posts', { headers })).json();
            const card = document.querySelectorAll('.post')[5];
            if (card) card.outerHTML = String(card.outerHTML);
          }))
        );
      },
    },
    {
      job: `open a post with ${COMMENTS} comments`,
      unit: '×',
      // Now and then a little above it: beside showing the post, the feed's players stop and the reader's place is
      // kept, which the bare page has no need of.
      most: 1.3,
      async measure() {
        await goTo('community');
        return ratio(
          app.cost(({ G }, postId) => G.app.go('postDetail', { postId }), talkedAbout),
          samePage,
        );
      },
    },
  ];
}
