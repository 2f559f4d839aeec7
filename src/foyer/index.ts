/** The foyer: what goes on, what members give one another, whom we thank, and what is new. */
import { comingActions, comingPages, room } from '../shell/room';
import { MANNERS } from './manners';

const foyer = room(() => import('./room'));

comingPages(foyer, MANNERS);
comingActions(foyer, ['thanks', 'tools']);

const news = room(() => import('./news/room'));

comingPages(news, { announce: { hidesTabs: true } });
