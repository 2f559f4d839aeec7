/** The operators' console. Nothing leads members there; it opens with the view alone. */
import { comingPages, room } from '../../shell/page/room';

const desk = room(() => import('./room'), { isRare: true });

// Each tab is a page of its own.
comingPages(desk, { admin: { hidesTabs: true, id: ({ adminTab }) => adminTab } });
