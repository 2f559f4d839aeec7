import { OFFICIAL_WECHAT } from '../../core/base/settings';
import { Store } from '../../core/document/store';
import type { ActionTable } from '../../core/markup/act';
import { toast } from '../../shell/frame/toast';
import { go } from '../../shell/page/navigate';
import { refreshSelf } from '../../shell/sync/self-refresh';
import { showAchDetail } from './achievements/detail';
import { openAchWall } from './achievements/wall';
import { greetOnBirthday } from './birthday/wish-form';
import { openBirthdayZone } from './birthday/zone';
import { openDecoration } from './decoration/panel';
import { openFlowerTip } from './flowers/tip';
import { openFlowers } from './flowers/wallet';

/** The ways into these pages, wherever they begin. */
export const growthActions = {
  level: { run: () => go('level') },
  achievements: { run: () => openAchievements() },
  'ach-detail': {
    run: (key, card) => showAchDetail(key ?? '', card?.dataset.uid || Store.get().me.uid || ''),
  },
  'ach-wall': { run: (_, control) => openWall(control?.dataset.uid ?? '') },
  flowers: { run: () => void openFlowers() },
  'tip-flower': { run: (postId) => openFlowerTip(postId ?? '') },
  'open-frames': { run: () => openDecoration() },
  birthday: { run: () => go('birthday') },
  'open-birthday': { run: () => go('birthday') },
  'birthday-zone': { run: () => void openBirthdayZone() },
  'birthday-greet': { run: (uid) => void greetOnBirthday(uid ?? '') },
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
  else openAchWall(uid);
}

type Table = typeof growthActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
