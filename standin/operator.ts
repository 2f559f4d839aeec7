import { replaceMessage } from './chats';
import { DAY } from './days';
import { refuse } from './http';
import { sendMail } from './mails';
import { briefOf, REPORT_LABELS } from './member-replies';
import { removePost } from './posts';
import type { AppealKind, Member, Report, RiskCase } from './records';
import { restrictionsOf, safetyRecord } from './safety-record';
import type { World } from './world';

/** A report quotes no more. */
export const LONGEST_CONTENT = 500;

/** In days. */
const MUTES: Readonly<Record<string, number>> = { mute1: 1, mute7: 7, mute0: 3650 };

/** What needs somebody whom it hits. */
const PENALTIES = [...Object.keys(MUTES), 'warn', 'ban', 'resetAvatar'];

const LABELS: Readonly<Record<string, string>> = {
  warn: '警告并记录',
  mute1: '禁言 1 天',
  mute7: '禁言 7 天',
  mute0: '永久禁言',
  ban: '封禁账号',
  resetAvatar: '重置头像为默认',
  ignore: '忽略（不违规）',
  delete: '删除违规内容',
  approveVerify: '通过认证',
  rejectVerify: '驳回认证',
};

/** About a child's case the reporter learns no more than that it was dealt with. */
const MINOR_CASE = '未成年人专项处置';

/** A message is named by its place in the chat, where another one may stand later. */
export function isSameThing(one: Report, other: Pick<Report, 'type' | 'targetId' | 'content'>) {
  return (
    one.type === other.type &&
    one.targetId === other.targetId &&
    (one.type !== 'msg' || one.content === other.content)
  );
}

/** Whom a report is about. Whoever reports an anonymous author cannot say, and reads this nowhere. */
export function accusedOf(world: World, { type, targetId, targetUid }: Report): string {
  // A comment is named by its post and its time.
  const [postId, ts] = targetId.split('|');
  const post = world.posts.find(({ id }) => id === postId);
  const comment = post?.comments.find((one) => String(one.ts) === ts);
  // The reporter's phone may name anybody, the books know who wrote it.
  const author = type === 'post' ? post : comment;
  if (author) return author.uid;
  if (targetUid === 'anon') return post?.uid ?? '';
  return targetUid || (world.authors.get(targetId) ?? '');
}

/** Appeals wait among the reports. One that comes from the sign-in page is against a ban. */
export function appealKind({ type }: Pick<Report, 'type'>): AppealKind | undefined {
  const kinds: readonly AppealKind[] = ['risk', 'mute', 'restrict'];
  return type === 'appeal' ? 'restrict' : kinds.find((kind) => type === `appeal-${kind}`);
}

/** One decision of the official team, about a report or about a member alone. */
export function decide(
  world: World,
  action: string,
  { reportId = '', uid = '', note = '' }: { reportId?: string; uid?: string; note?: string },
): void {
  if (!(action in LABELS)) refuse(400, '没有这种处置方式');
  const report = world.reports.find((one) => one.id === reportId);
  // Two operators may have it before them, and the member is punished once.
  if (report?.status === 'done') refuse(409, '这条举报已处理或不存在');
  const member = world.members.get(uid || (report ? accusedOf(world, report) : ''));
  if (!report && !member) refuse(404, '没有找到要处置的内容');
  // Whoever has reported is told what was done, so it must have hit somebody.
  if (!member && PENALTIES.includes(action)) refuse(404, '没有找到要处置的账号');
  if (action === 'delete' && report) deleteReported(world, report, member);
  const appeal = report && appealKind(report);
  // While an appeal waits, its member can send no other: one that is set aside has failed.
  if (appeal && member) answerAppeal(world, member, appeal, false);
  if (appeal && (report.status === 'open' || action !== 'ignore')) {
    Object.assign(report, { status: 'done', act: action });
  }
  const why = note || (appeal ? '' : (report?.reason ?? ''));
  if (member) punish(world, member, action, why, report);
  if (report && !appeal) closeReport(world, report, action);
}

/** Ends a report, and tells whoever has sent it. */
export function closeReport(world: World, report: Report, act: string): void {
  Object.assign(report, { status: 'done', act });
  tellReporter(world, report, act);
}

/** Many report the same thing. Once it is gone, none of them should read that it broke no rule. */
function deleteReported(world: World, report: Report, author: Member | undefined): void {
  const words =
    report.type === 'msg' ? removeMessage(world, report) : removeReported(world, report);
  if (author && words !== undefined) {
    sendMail(world, author, {
      kind: 'penalty',
      title: '你发布的内容已被删除',
      body: `因“${report.reason || '违反社区规范'}”，以下内容已被删除：${words.slice(0, 60) || '图片或视频'}`,
    });
  }
  const others = world.reports.filter(
    (one) => one !== report && one.status === 'open' && isSameThing(one, report),
  );
  for (const one of others) closeReport(world, one, 'delete');
}

/** The words of the post, unless its author was faster. */
function removeReported(world: World, { type, targetId }: Report): string | undefined {
  const post = type === 'post' ? world.posts.find(({ id }) => id === targetId) : undefined;
  if (post) removePost(world, post);
  return post?.text;
}

/** The reporter's phone may hold fewer messages than it counts here: author and content tell which one is meant. */
function removeMessage(world: World, { targetId, targetUid, content, detail }: Report): string {
  const chat = world.chats.get(targetId.split('|')[0] ?? '');
  const message = chat?.messages.findLast(({ uid, text, image, sticker, video }) => {
    if (uid !== targetUid) return false;
    if (text) return content.startsWith(`${text}（举报范围`.slice(0, LONGEST_CONTENT));
    return video ? content.startsWith('[视频]') : detail.endsWith(image || sticker);
  });
  if (!chat || !message) refuse(404, '这条消息已不存在');
  const { text } = message;
  replaceMessage(world, chat, message, '这条消息已被删除');
  return text;
}

function punish(world: World, member: Member, action: string, why: string, report?: Report): void {
  const days = MUTES[action];
  if (days) mute(world, member, days, why);
  if (action === 'ban') {
    member.banned = true;
    penalise(world, member, { action, title: '封禁账号', why, value: -40 });
  }
  if (action === 'warn') penalise(world, member, { action, title: '警告并记录', why, value: -10 });
  if (action === 'resetAvatar') {
    member.photo = '';
    tellPenalty(world, member, action, ['重置头像为默认']);
  }
  if (action === 'approveVerify') {
    member.vType = report?.vType === 'yellow' ? 'yellow' : 'blue';
    member.vSub = report?.vSub || (member.vType === 'yellow' ? '虚拟形象' : '工作室认证');
    tellPenalty(world, member, action, []);
  }
}

export function mute(world: World, member: Member, days: number, why: string): void {
  member.muteUntil = world.now() + days * DAY;
  // Each penalty may be appealed anew.
  member.appeals.mute = { used: 0, pending: false, lastResult: '' };
  const title = days === MUTES.mute0 ? '永久禁言' : `禁言 ${days} 天`;
  penalise(world, member, { action: 'mute', title, why, value: -10 });
}

interface Penalty {
  action: string;
  title: string;
  why: string;
  value: number;
}

/** Whatever hits a member stands in their record and in a mail, wherever it was decided. */
function penalise(world: World, member: Member, { action, title, why, value }: Penalty): void {
  const ts = world.now();
  member.scoreLog.unshift({ title, value, detail: why, ts, by: '官方团队' });
  member.punishments.unshift({ labels: [title], title, note: why, ts, source: '官方团队核实' });
  sendMail(world, member, {
    kind: 'penalty',
    title: `处罚通知：${title}`,
    body: `你的账号因“${why || '违反社区规范'}”受到处罚。如有异议，可以在安全中心提交申诉。`,
  });
  tellPenalty(world, member, action, [title]);
}

/** The member's phones learn at once what holds now. */
export function tellPenalty(world: World, member: Member, action: string, labels: string[]): void {
  const { muteUntil, postBlockUntil, msgBlockUntil, banned, officialCert } = member;
  const user = {
    ...briefOf(world, member),
    xp: member.xp,
    banned,
    officialCert,
    muted: muteUntil > world.now(),
    muteUntil,
    postBlockUntil,
    msgBlockUntil,
  };
  const security = safetyRecord(world, member);
  world.streams.push([member.uid], { type: 'penalty', user, action, labels, security });
}

function tellReporter(world: World, report: Report, action: string): void {
  const reporter = world.members.get(report.byUid);
  if (!reporter) return;
  if (report.type === 'verify') {
    const passed = action === 'approveVerify';
    sendMail(world, reporter, {
      kind: 'verify',
      title: 'V 认证审核结果',
      body: passed
        ? '你的认证申请已通过审核，主页会显示认证标识。'
        : '本次认证申请未通过，可在补充材料后重新提交。',
    });
    return;
  }
  const what = (report.content || report.target).slice(0, 60);
  sendMail(world, reporter, {
    kind: 'report',
    title: `举报处理结果：${REPORT_LABELS[report.type] ?? '内容'}`,
    body: `你提交的举报已处理。处置方式：${LABELS[action] ?? MINOR_CASE}。被举报内容：${what}`,
  });
}

/** Puts the account under risk control, its posts under review, or lifts both. */
function setRisk(
  world: World,
  member: Member,
  { control, review }: { control?: string; review?: string },
): void {
  const risk = (mode: string | undefined): RiskCase | null =>
    mode === undefined
      ? null
      : { active: true, caseId: world.nextId('case'), mode, at: world.now() };
  member.riskControl = risk(control);
  member.riskReview = risk(review);
  world.streams.push([member.uid], {
    type: 'risk',
    risk: { control: member.riskControl, review: member.riskReview },
    cleared: !member.riskControl && !member.riskReview,
    reason: '',
  });
}

/** Gives back the points that these penalties have cost. */
function forgive(member: Member, titles: RegExp): void {
  member.scoreLog = member.scoreLog.filter(({ title }) => !titles.test(title));
}

function waitingAppeals(world: World, { uid }: Member, kind: AppealKind): Report[] {
  return world.reports.filter(
    (one) => one.byUid === uid && one.status === 'open' && appealKind(one) === kind,
  );
}

/** Takes bans and mutes back. Whoever waits for an answer to an appeal against them learns that it was granted. */
export function lift(world: World, member: Member): void {
  const wasHeld = restrictionsOf(world, member).some(({ source }) => source === 'penalty');
  const kinds = (['mute', 'restrict'] as const).filter(
    (kind) => waitingAppeals(world, member, kind).length,
  );
  Object.assign(member, { banned: false, muteUntil: 0, postBlockUntil: 0, msgBlockUntil: 0 });
  forgive(member, /禁言|封禁/);
  for (const kind of kinds) answerAppeal(world, member, kind, true);
  if (wasHeld && !kinds.length) {
    // The notice of the penalty still lies in the mailbox.
    const body = '官方团队复核后，已解除你账号上的禁言、封禁等限制，相应的安全分已恢复。';
    sendMail(world, member, { kind: 'system', title: '账号限制已解除', body });
  }
  tellPenalty(world, member, 'lift', []);
}

/** Ends an appeal; a granted one lifts the penalties of its kind. */
export function answerAppeal(
  world: World,
  member: Member,
  kind: AppealKind,
  granted: boolean,
): void {
  Object.assign(member.appeals[kind], {
    pending: false,
    lastResult: granted ? 'granted' : 'upheld',
  });
  for (const report of waitingAppeals(world, member, kind)) {
    Object.assign(report, { status: 'done', act: granted ? 'secAppealGrant' : 'secAppealReject' });
  }
  if (granted) {
    if (kind === 'risk') {
      setRisk(world, member, {});
    }
    if (kind === 'mute') {
      member.muteUntil = 0;
      forgive(member, /禁言/);
    }
    if (kind === 'restrict') {
      member.banned = false;
      member.postBlockUntil = 0;
      member.msgBlockUntil = 0;
      member.scoreLog = member.scoreLog.filter((entry) => entry.value > 0);
    }
    tellPenalty(world, member, 'lift', []);
  } else {
    tellPenalty(world, member, 'uphold', ['申诉驳回，维持原判']);
  }
  sendMail(world, member, {
    kind: 'appeal',
    title: granted ? '申诉已通过' : '申诉结果：维持原判',
    body: granted ? '对应限制已经解除，欢迎回来。' : '经复审维持原处罚。',
  });
}
