/** The door to the season. What others ask of the radio is answered before the room has been fetched. */

import { G } from '../core/base/app';
import { type ActionTable, addActions } from '../core/markup/act';
import { byId } from '../core/markup/dom';
import { go } from '../shell/page/navigate';
import { inRoom, room, whenIdle } from '../shell/page/room';
import { cardHTML, cardTapped } from './card';

const season = room(() => import('./room'));

const open = (kind: string, options?: { inside?: boolean }): void =>
  inRoom(season, (here) => here.open(kind, options));
const close = (): void => season.here?.close();

/** The line was bad: the card still waits for its figures. */
const ASK_AGAIN_AFTER = 5000;

G.SV = {
  open: (kind) => open(kind),
  close,
  isOpen: () => season.here?.isOpen() ?? false,
  resume: () => season.here?.resume(),
  listenPlaying: () => season.here?.isPlaying() ?? false,
  card: () => cardHTML(season.here?.figures()),
  attendCard(left) {
    byId('stage')?.addEventListener('click', cardTapped, { signal: left });
    const attend = (): void => {
      if (left.aborted) return;
      season.fetch().then(
        ({ attendFigures }) => !left.aborted && attendFigures(left),
        () => setTimeout(attend, ASK_AGAIN_AFTER),
      );
    };
    // The posts come first.
    whenIdle(attend);
  },
};

window.QNL_SV = {
  open,
  close,
  audio: () => season.here?.audio() ?? null,
  listenPlaying: () => season.here?.listenPlaying() ?? false,
  current: () => season.here?.current() ?? null,
  keepAlive: () => season.here?.keepAlive() ?? false,
  resume: () => season.here?.resume(),
};

/** The hut is shown first: the test is one of its games. */
const TEST_AFTER = 260;

const seasonActions = {
  'sv-listen': { run: () => open('listen') },
  'open-sv-board': { run: () => open('board') },
  'mbti-profile': {
    run() {
      go('zhiri');
      setTimeout(open, TEST_AFTER, 'mbti', { inside: true });
    },
  },
} satisfies ActionTable;
addActions(seasonActions);

type Table = typeof seasonActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
