import { cut } from '../../core/base/text';
import { HOUR } from '../../core/base/time';
import { Store } from '../../core/document/store';
import type { Report, User } from '../../core/records';
import { nativeNotify } from '../../messaging/notify';
import { dropPost } from '../../posts/delete-post';
import { penaltyText } from './labels';
import { PENALTIES } from './penalties';

/** Without end, as the demonstration understands it. */
const FOREVER = 3650 * 24;

/** A decision in the demonstration, which has no server to carry it out. */
export function decideHere(report: Report | null, code: string, uid: string): void {
  const { me, users } = Store.get();
  const user = uid === 'me' ? me : users[uid];
  if (report) {
    Object.assign(report, { status: 'done', act: code, doneTs: Date.now() });
    if (code === 'delete') deleteReported(report);
  }
  if (user) punish(user, code);
  const isOwn = uid === 'me' || !uid;
  const certified = [user, isOwn && me].filter((one): one is User => Boolean(one));
  if (code === 'approveVerify') {
    const vType = report?.vType === 'yellow' ? 'yellow' : 'blue';
    const vSub = report?.vSub || (vType === 'yellow' ? '虚拟形象' : '工作室认证');
    for (const one of certified) Object.assign(one, { v: true, vType, vSub });
  }
  if (code === 'rejectVerify') {
    if (user) user.v = false;
    if (uid === 'me' || (!uid && report?.targetId === 'me')) me.v = false;
  }
  if (report) tellReporter(report, code);
  Store.save();
}

function deleteReported({ type, targetId }: Report): void {
  if (type === 'post') dropPost(targetId);
  if (type !== 'msg') return;
  const [chatId = '', position = ''] = targetId.split('|');
  const messages = Store.findChat(chatId)?.messages;
  if (messages && /^\d+$/.test(position)) messages.splice(Number(position), 1);
}

function punish(user: User, code: string): void {
  if (code === 'resetAvatar') user.photo = '';
  if (code === 'ban') user.banned = true;
  const hours = PENALTIES.find(({ k }) => k === code)?.hours;
  if (hours) user.muteUntil = Date.now() + (hours > 0 ? hours : FOREVER) * HOUR;
}

function tellReporter(report: Report, code: string): void {
  const isRequest = report.type === 'verify';
  Store.addMail({
    id: `m_${Date.now()}${Math.floor(Math.random() * 9)}`,
    kind: isRequest ? 'verify' : 'report',
    title: isRequest ? 'V 认证审核结果' : `举报处理结果：${report.typeLabel || '内容'}`,
    body: isRequest ? answerToRequest(report, code) : answerToReport(report, code),
    ts: Date.now(),
    read: false,
  });
  nativeNotify('岚汐 · 站内邮箱', isRequest ? '认证审核结果已送达' : '举报处理结果已送达');
}

function answerToRequest({ vType }: Report, code: string): string {
  if (code !== 'approveVerify') return '本次认证申请未通过，可在补充材料后重新提交。';
  const mark = vType === 'yellow' ? '黄V 个人认证' : '蓝V 机构认证';
  return `你的认证申请已通过审核，主页会显示${mark}标识。`;
}

function answerToReport({ content, target }: Report, code: string): string {
  const quote = cut(content || target, 60);
  return `你提交的举报已处理。处置方式：${penaltyText(code)}。被举报内容：${quote}`;
}
