import type { ActionTable } from '../core/act';
import { G } from '../core/app';
import { inRoom, room } from '../shell/room';
import { toast } from '../shell/toast';

/** The pages of members are fetched when the phone is idle, or at the first of these taps. */
export const members = room(() => import('./room'));

/** The ways to them, wherever they begin. */
export const profileActions = {
  'open-user': {
    run: (uid) => inRoom(members, ({ openMember }) => openMember(uid)),
    sound: 'open',
  },
  following: { run: () => inRoom(members, ({ openFollowing }) => openFollowing()) },
  'edit-profile': { run: () => inRoom(members, ({ openEditor }) => openEditor()) },
  'xp-detail': { run: () => inRoom(members, ({ showXpLog }) => showXpLog()) },
  'lv-display': { run: (form) => inRoom(members, ({ setLevelLabel }) => setLevelLabel(form)) },
  'open-frames': { run: () => openFrames() },
} satisfies ActionTable;

function openFrames(): void {
  if (!G.Frames?.open) {
    toast('头像框页面即将上线');
    return;
  }
  try {
    G.Frames.open();
  } catch {
    toast('头像框页面加载中，请稍后再试');
  }
}

type Table = typeof profileActions;
declare module '../core/act' {
  interface ActionRegistry extends Table {}
}
