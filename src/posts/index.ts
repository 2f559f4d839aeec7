/** Posts: the community and its feed, cards, single posts and their comments, the composer. */
import { G } from '../core/app';
import { pages } from '../shell/pages';
import { audioPlayerHTML, videoPlayerHTML } from './player-markup';
import { postHTML } from './post-card';

Object.assign(G, { postHTML } satisfies Partial<typeof G>);
Object.assign(pages, { videoPlayerHTML, audioPlayerHTML } satisfies Partial<typeof pages>);
