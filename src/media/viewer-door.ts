import { room } from '../shell/room';

/** Pictures and films on the whole screen, fetched with the first idle moment. */
export const viewer = room(() => import('./viewer'));
