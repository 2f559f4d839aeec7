import { room } from '../page/room';

/** Whoever uses keys or has the screen read out needs it on every page, so it comes before the rooms. */
room(() => import('./accessibility'));
