/** The operators' console. Nothing leads members there; it opens with the view alone. */
import { comingPages, room } from '../../shell/room';
import { MANNERS } from './manners';

const desk = room(() => import('./room'), { isRare: true });

comingPages(desk, { admin: MANNERS });
