import { room } from '../shell/page/room';

/** Pictures and films on the whole screen, fetched with the first idle moment. */
export const viewer = room(() => import('./viewer'));
