/*
 * Applies the server's live events on levels, achievements, risk control and flowers. Values that
 * an event carries are written to the `me` record in the Store and saved before the repaint; for
 * the rest, refreshSelf is started without being waited for. A level event may also concern
 * another member, and then only that member's record changes.
 */
import { G } from '../../core/base/app';
import { sameUid } from '../../core/base/identity';
import { text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { readRiskCase } from '../../core/readers/read-security';
import { readUser } from '../../core/readers/read-user';
import { levelInfo } from '../../core/rules/levels';
import type { ServerEvents } from '../../core/server/event-stream';
import { toast } from '../frame/toast';
import { updateUser } from '../members/known-users';
import { renderQuietly } from '../page/render';
import { ui } from '../state/ui';
import { applyMe } from '../sync/account';
import { refreshSelf } from '../sync/self-refresh';

/** An operator has set a level. For the account itself the event carries its whole record. */
export const onLevel: ServerEvents['onLevel'] = (sent, override = 0) => {
  const user = readUser(sent);
  if (!user?.uid) return;
  if (!sameUid(user.uid, 'me')) {
    // An override of 0 counts as none: the one in the sent record is taken, or 0 when that has
    // none either.
    updateUser(user.uid, { ...user, levelOverride: override || (user.levelOverride ?? 0) });
    Store.save();
    renderQuietly();
    return;
  }
  const { me } = Store.get();
  if (override > 0) me.levelOverride = override;
  applyMe(sent);
  // Set after applyMe, so that this level stands whatever applyMe wrote. A sent level that is
  // missing or 0 is worked out by ownLevel from the record as it is by then.
  me.lv = user.lv || ownLevel();
  Store.save();
  if (!document.hidden) toast(`等级已更新为 LV${me.lv}`);
  G.nativeNotify?.('岚汐 · 等级变更', `管理员已将你的等级调整为 LV${me.lv}`);
  renderQuietly();
};

/**
 * Stored score and level are left out and the three counts are zeroed, so none of these five sways
 * the result.
 */
function ownLevel(): number {
  const { securityScore: _, lv: __, ...me } = Store.get().me;
  return levelInfo(me.xp, { ...me, posts: 0, likes: 0, friends: 0 }).lv;
}

export const onAchievement: ServerEvents['onAchievement'] = (achievement) => {
  const name = text(achievement.name);
  if (!name) return;
  toast(`解锁新成就：${name}`);
  void refreshSelf(true).then(renderQuietly);
};

/** A risk control was set or lifted, on the account or on this phone. */
export const onRisk: ServerEvents['onRisk'] = (risk, cleared, reason) => {
  const stored = Store.get();
  stored.me.riskControl = readRiskCase(risk?.control);
  stored.me.riskReview = readRiskCase(risk?.review);
  // Fills the statistics only while the page has none; those already there stay.
  ui.securityStats ??= stored.securityStats ?? null;
  Store.save();
  renderQuietly();
  void refreshSelf(true);
  if (cleared) toast(reason || '设备风控已解除，账号发帖与注册限制已同步恢复');
};

export const onDeviceRiskClear: ServerEvents['onDeviceRiskClear'] = () => {
  void refreshSelf(true);
  renderQuietly();
};

export const onMeRefresh: ServerEvents['onMeRefresh'] = () => {
  void refreshSelf(true);
};

export const onFlowerWallet: ServerEvents['onFlowerWallet'] = (flowers, received, user) => {
  const { me } = Store.get();
  const honour = readUser(user)?.flowerReceived ?? received;
  // Null means that no balance was sent, while 0 is a balance: 12.7 is stored as 12, and -3 as 0.
  if (flowers !== null) {
    me.flowers = Math.max(0, Math.floor(flowers));
    if (ui.flowerData) ui.flowerData.flowers = me.flowers;
  }
  if (honour !== null) me.flowerReceived = Math.max(0, Math.floor(honour));
  Store.save();
  if (!document.hidden) renderQuietly();
};
