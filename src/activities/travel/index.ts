/** The door to the journey. */

import { G } from '../../core/base/app';
import { type ActionTable, addActions } from '../../core/markup/act';
import { NOTHING } from '../../core/markup/html';
import { inRoom, room } from '../../shell/page/room';
import { opener } from '../opener';

/**
 * The import stands inside a function, so registering this door does not itself fetch the room.
 */
const travel = room(() => import('./room'));

const open = (): void => inRoom(travel, (here) => here.open());

G.Travel = {
  ready: true,
  open,
  // Until the room is here there is nothing to close, nothing counts as open, and the card is
  // empty.
  close: () => travel.here?.close(),
  isOpen: () => travel.here?.isOpen() ?? false,
  cardHTML: () => travel.here?.cardHTML() ?? NOTHING,
};

const travelActions = {
  'travel-open': opener(open, '活动打开失败，请稍后再试'),
} satisfies ActionTable;
addActions(travelActions);

type Table = typeof travelActions;
/**
 * Adds this table's names to the shared registry's type.
 */
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
