/** What members earn: levels, achievements, flowers, birthdays, frames and titles. Fetched when idle. */
import { addActions } from '../../core/act';
import { comingPages } from '../../shell/room';
import { growth, growthActions } from './actions';
import { MANNERS } from './manners';

addActions(growthActions);
comingPages(growth, MANNERS);
