import type { ActionTable } from '../../core/act';
import { OFFICIAL_WECHAT } from '../../core/settings';
import { Store } from '../../core/store';
import { go } from '../../shell/navigate';
import { inRoom, room } from '../../shell/room';
import { refreshSelf } from '../../shell/self-refresh';
import { toast } from '../../shell/toast';

export const growth = room(() => import('./room'));

/** The ways into these pages, wherever they begin. */
export const growthActions = {
  level: { run: () => go('level') },
  achievements: { run: () => openAchievements() },
  'ach-detail': {
    run(key, control) {
      const owner = control?.dataset.uid || Store.get().me.uid || '';
      inRoom(growth, ({ openAchDetail }) => openAchDetail(key ?? '', owner));
    },
    sound: 'open',
  },
  'ach-wall': { run: (_, control) => openWall(control?.dataset.uid ?? ''), sound: 'open' },
  flowers: { run: () => inRoom(growth, ({ openFlowers }) => void openFlowers()) },
  'tip-flower': {
    run: (postId) => inRoom(growth, ({ openFlowerTip }) => openFlowerTip(postId ?? '')),
    sound: 'open',
  },
  birthday: { run: () => go('birthday'), sound: 'open' },
  'open-birthday': { run: () => go('birthday'), sound: 'open' },
  'birthday-zone': { run: () => inRoom(growth, ({ openBirthdayZone }) => openBirthdayZone()) },
  'birthday-greet': {
    run: (uid) => inRoom(growth, ({ greetOnBirthday }) => greetOnBirthday(uid ?? '')),
    sound: 'open',
  },
  'birthday-contact': {
    run: () => toast(`生日日期已锁定，请联系官方团队（微信 ${OFFICIAL_WECHAT}）在后台修改`),
  },
} satisfies ActionTable;

function openAchievements(): void {
  void refreshSelf(true);
  go('achievements');
}

function openWall(uid: string): void {
  if (!uid || uid === Store.get().me.uid) go('achievements');
  else inRoom(growth, ({ openAchWall }) => openAchWall(uid));
}

type Table = typeof growthActions;
declare module '../../core/act' {
  interface ActionRegistry extends Table {}
}
