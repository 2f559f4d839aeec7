/** The door to the wellbeing zone. What others ask of it is answered before the room has been fetched. */

import { G } from '../../core/base/app';
import { type ActionTable, addActions } from '../../core/markup/act';
import { NOTHING } from '../../core/markup/html';
import { inRoom, room } from '../../shell/page/room';
import { call, helpersHTML } from '../../shell/phone/call';
import { opener } from '../opener';

const care = room(() => import('./room'));

const open = (kind?: string): void => inRoom(care, (zone) => zone.open(kind));
const openLetters = (options?: { tab?: string } | string): void =>
  inRoom(care, (zone) => zone.openLetters(options));

G.Mental = {
  ready: true,
  open,
  openLetters,
  close: () => care.here?.close(),
  isOpen: () => care.here?.isOpen() ?? false,
  cardHTML: () => care.here?.cardHTML() ?? NOTHING,
  unreadCount: () => care.here?.unreadCount() ?? 0,
  refreshUnread: () =>
    care
      .fetch()
      .then((zone) => zone.refreshUnread())
      .catch(() => {}),
};

const careActions = {
  'mental-open': { ...opener(open, '专区打开失败，请稍后再试'), guestReads: helpersHTML },
  'mental-call': { run: call, guest: true },
  'letter-write': opener(() => openLetters({ tab: 'write' }), '写信页面打开失败，请稍后再试'),
} satisfies ActionTable;
addActions(careActions);

type Table = typeof careActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
