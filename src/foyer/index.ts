/** The foyer: what goes on, what members give one another, whom we thank, and what is new. */
import { comingActions, comingPages, room } from '../shell/page/room';

const foyer = room(() => import('./room'));

comingPages(foyer, {
  activity: { opensAtTop: 'always' },
  support: {},
  thanks: {
    hidesTabs: true,
    bars: () => ({ status: '#071426', darkIcons: false, foot: '#FFFFFF' }),
  },
  finale: {},
  tools: { hidesTabs: true },
  about: { hidesTabs: true, opensAtTop: 'always' },
});
comingActions(foyer, ['thanks', 'tools']);

const news = room(() => import('./news/room'));

comingPages(news, { announce: { hidesTabs: true } });
