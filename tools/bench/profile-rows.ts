import { memberByName } from '../../standin/world';
import { POSTS } from './community';
import type { Desk } from './desk';
import { costOfSamePage, type Row, ratio } from './rows';

const WRITER = '砚秋';
const FOLLOWED = 5000;
const FEW = 50;

export function profileRows(desk: Desk): Row[] {
  const { app, server } = desk;
  const uid = memberByName(server.world, WRITER)?.uid ?? '';
  return [
    {
      job: `open a member with ${POSTS} posts, from a feed as long`,
      unit: '×',
      // The same work comes beside it as for a post that is opened from the feed.
      most: 1.5,
      async measure() {
        await app.run(({ G }, writer) => {
          const { posts, users } = G.Store.get();
          const all = [...posts, ...(G.ui.postsOlder ?? [])];
          users[writer] = { ...users[writer], uid: writer, posts: all };
          G.app.switchTab('community');
        }, uid);
        return ratio(
          app.cost(({ G }, writer) => G.app.go('userProfile', { profileUid: writer }), uid),
          () => costOfSamePage(desk),
        );
      },
    },
    {
      job: `open a list of ${FOLLOWED} followed members, against ${FEW}`,
      unit: '×',
      most: 2,
      async measure() {
        const open = async (count: number): Promise<number> => {
          await app.run(({ G }, many) => {
            const { users } = G.Store.get();
            const [known] = Object.values(users);
            G.ui.following = Array.from({ length: many }, (_, i) => `u9${i}`);
            for (const one of G.ui.following) users[one] ??= { ...known, uid: one };
            G.app.switchTab('profile');
          }, count);
          return app.cost(({ G }) => G.app.go('following'));
        };
        const few = await open(FEW);
        return (await open(FOLLOWED)) / few;
      },
    },
  ];
}
