import { idMap } from '../../core/base/id-map';
import { PENALTIES } from './penalties';

/** What follows a report, as the server names it and operators read it. */
const DECISIONS: Readonly<Record<string, string>> = idMap({
  ...Object.fromEntries(PENALTIES.map(({ k, label }) => [k, label])),
  delete: '已删除被举报内容',
  approveVerify: '已通过认证',
  rejectVerify: '已驳回认证',
  approveDelete: '已通过注销申请',
  rejectDelete: '已驳回注销申请',
  unmute: '解除禁言',
  unban: '解除封禁',
  setV6: '直升 LV6',
  mailUser: '已发送站内邮件',
  secAppealGrant: '申诉通过，解除限制',
  secAppealReject: '申诉驳回，维持原判',
  appealGrant: '申诉通过',
  appealReject: '申诉驳回',
  minorAction: '未成年人专项处置',
  minorWarn: '未成年人警告',
  minorMute: '未成年禁言',
  minorBan: '未成年封禁',
  restore: '解除限制',
  restrict7: '限制发帖 7 天',
  restrictPost: '限制发帖',
  bundle: '合并处置',
  decay: '等级自然衰减',
  securityDeduct: '安全分扣减',
  securityLift: '解除账号限制',
  securityAdjust: '安全分调整',
  listenPenalty: '已处罚并删除',
  listenDelete: '已删除内容',
  listenTrackDelete: '从全服播放队列删除',
  listenTrackAdd: '加入全服播放队列',
  resetPass: '重置登录密码',
  deviceBan: '风险设备关联封禁',
});

export function penaltyLabel(code: string): string {
  return DECISIONS[code] ?? '已处理';
}

/** What a decision is called in the mail to whoever has reported. */
const IN_MAIL: Readonly<Record<string, string>> = idMap({
  delete: '删除违规内容',
  approveVerify: '通过认证',
  rejectVerify: '驳回认证',
});

export function penaltyText(code: string): string {
  return PENALTIES.find(({ k }) => k === code)?.label ?? IN_MAIL[code] ?? code;
}
