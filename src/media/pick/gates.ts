import { sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { html } from '../../core/markup/html';
import type { Me } from '../../core/records';
import { levelInfo } from '../../core/rules/levels';
import { openDialog } from '../../shell/frame/dialog';
import { go } from '../../shell/page/navigate';

const VIDEO_LEVEL = 3;
const VIDEO_SCORE = 90;

/** The level that films and songs ask for. A low security score has a gate of its own. */
export function mediaGateLevel(): number {
  const { me, posts, friends } = Store.get();
  const { streak = 0, streakBest = 0, vType = 'blue' } = me;
  const { v, vSub, levelOverride, lv, officialCert, official } = me;
  return levelInfo(me.xp, {
    posts: posts.filter(({ uid }) => sameUid(uid, 'me')).length,
    streak,
    streakBest: Math.max(streak, streakBest),
    friends: friends.length,
    v,
    vType,
    vSub,
    levelOverride,
    lv,
    officialCert,
    official,
  }).lv;
}

/** Whether this account may send films. If not, a dialog says why. `kind` is what it wants to send. */
export function mayUseVideo(kind: '视频帖' | '视频消息'): boolean {
  const level = mediaGateLevel();
  if (level >= VIDEO_LEVEL) return videoSecurityCheck(Store.get().me);
  videoLevelHint(kind, level);
  return false;
}

function videoLevelHint(kind: string, level: number): void {
  openDialog({
    title: `${kind}需要 LV3`,
    desc: html`LV3 檀音开放视频功能。<br>你当前是 <b>LV${level}</b>，继续签到、发帖和互动升级后即可使用。`,
    okText: '我知道了',
  });
}

/** The server asks the same, and has the last word. */
function videoSecurityCheck({ official, officialCert, bot, security, securityScore }: Me): boolean {
  const score = security?.score ?? securityScore ?? 100;
  if (official || officialCert || bot || score >= VIDEO_SCORE) return true;
  openDialog({
    title: '视频功能受限',
    desc: html`当前安全分为 <b>${score}</b> 分，低于 90 分时暂停发布视频帖和视频消息。<br>其他功能正常，可前往安全中心查看限制项并提交申诉。`,
    okText: '查看安全中心',
    cancelText: '知道了',
    onOk: () => go('security'),
  });
  return false;
}
