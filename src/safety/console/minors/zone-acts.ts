import { type Fields, isRecord, listOf, number, record, text } from '../../../core/base/read';
import { localTime, ts } from '../../../core/base/time';
import { html } from '../../../core/markup/html';
import { nameOf } from '../../../core/readers/read-fields';
import { refusalOf } from '../../../core/server/request';
import { type DialogOptions, openDialog } from '../../../shell/frame/dialog';
import { toast } from '../../../shell/frame/toast';
import { countOnce } from '../../../shell/page/deed';
import { ui } from '../../../shell/state/ui';
import { sendWords, setWords, wordsIn } from '../../../shell/words/words';
import { askForMinors, sanctionOf, UNSURE } from '../books';
import { carryOut, tell, wordsOf } from '../carry-out';
import { isShutOut, sendAdmin } from '../requests';
import { adminRefreshAnew, markHandled } from '../sync';
import type { FlaggedMinor } from './records';

const NO_ACCOUNT = '缺少账号编号，无法处置';

const WORDS: Readonly<Record<string, string>> = {
  warn: '警告',
  mute: '禁言',
  ban: '封禁',
  restore: '解除限制',
};

function isOpenCase(reportId: string): boolean {
  return ui.minorZone.reports.some(({ id, status }) => id === reportId && status !== 'done');
}

/** A sanction: `warn`, `mute`, `ban` or `restore`. It decides the report beside it, unless somebody has. */
export function adminMinorAct(uid: string, type: string, besideReport: string): void {
  if (!uid) {
    toast(NO_ACCOUNT);
    return;
  }
  const word = WORDS[type] ?? '处置';
  const isMute = type === 'mute';
  const reportId = isOpenCase(besideReport) ? besideReport : '';
  ask({
    title: `未成年人专区 · ${word}`,
    html: html`
      <p class="dialog-desc">将对账号 ${uid} 执行「${word}」。${reportId && `本次处置将关联举报 ${reportId}。`}</p>
      ${
        isMute &&
        html`<label class="field"><span class="field-label">禁言天数</span>
          <input id="admDays" class="input" type="number" inputmode="numeric" min="1" max="30" value="1"></label>`
      }
      ${
        type !== 'restore' &&
        html`<label class="field"><span class="field-label">处置备注（选填，写入处罚记录并通知账号）</span>
          <textarea id="admNote" class="dialog-input" rows="2" maxlength="200" placeholder="填写违规事实或处置说明">${wordsIn(noteTo(uid))}</textarea></label>`
      }`,
    ...(type !== 'restore' && { place: noteTo(uid) }),
    okText: `确认${word}`,
    danger: type === 'ban',
    read: (dialog) => ({ days: typed(dialog, 'admDays'), note: typed(dialog, 'admNote') }),
    act({ days: typedDays, note }) {
      const days = isMute ? Math.floor(Number(typedDays) || 1) : 0;
      if (isMute && (days < 1 || days > 30)) {
        setWords(noteTo(uid), note);
        toast('禁言天数需在 1 - 30 天之间');
        return;
      }
      // The lists go on while the question is open.
      if (reportId && !isOpenCase(reportId)) toast('这条举报已处理或不存在');
      else void sanction({ uid, type, days, note, reportId });
    },
  });
}

/** Under these names the operators' words wait for another try. */
const noteTo = (uid: string): string => `minor note ${uid}`;
const reasonFor = (uid: string): string => `minor reason ${uid}`;

interface Sanction {
  uid: string;
  type: string;
  days: number;
  note: string;
  reportId: string;
}

async function sanction(body: Sanction): Promise<void> {
  await carryOut(
    `minor ${body.uid}`,
    async () => {
      const send = () => sendAdmin('/api/admin/minor/action', body);
      const what = body.type === 'mute' ? `mute ${body.days * 24}` : body.type;
      const request = countOnce({ ...sanctionOf(body.uid), what, send });
      const reply = await sendWords(noteTo(body.uid), body.note, request);
      markHandled({ list: 'reports', id: body.reportId, act: 'minorAction' });
      tell(
        '处置完成',
        `${[effectOf(body.type, reply), reportOf(reply)].filter(Boolean).join('；')}。`,
      );
      adminRefreshAnew();
    },
    (error) => {
      const { status } = refusalOf(error);
      if (status === 403) return '管理员账号或口令不对';
      return status ? `处置失败（HTTP ${status}）` : wordsOf(error, '网络连接失败，处置未提交');
    },
  );
}

function effectOf(type: string, reply: Fields): string {
  const { banned, mutedUntil } = record(reply.applied);
  const until = ts(number(mutedUntil));
  if (type === 'ban') return banned ? '账号已封禁' : '封禁状态未变更';
  if (type === 'restore') return '账号限制已解除';
  if (type === 'mute') return until ? `禁言至 ${localTime(until)}` : '禁言已写入';
  return '已向账号发出警告';
}

function reportOf({ report }: Fields): string {
  if (!isRecord(report)) return '';
  const status = text(report.status);
  return `举报 ${status === 'done' ? '已置为已处理' : `状态：${status}`}`;
}

const FORCE_TITLES: Readonly<Record<string, string>> = {
  unforce: '解除平台强制',
  force: '强制开启',
  forcebulk: '强制开启（含同设备）',
};

const USUAL_REASON = '疑似未成年人使用，平台依据相关规定强制开启';

/** The platform's own protection: `force`, `forcebulk` with all accounts of the device, or `unforce`. */
export function adminMinorForce(uid: string, mode: string): void {
  if (!uid) {
    toast(NO_ACCOUNT);
    return;
  }
  const title = `未成年人专区 · ${FORCE_TITLES[mode] ?? FORCE_TITLES.force}`;
  if (mode === 'unforce') {
    ask({
      title,
      desc: `将解除账号 ${uid} 的平台强制未成年人保护，并关闭未成年人模式。该账号当前待复核的申诉会一并置为已通过。`,
      okText: '确认解除',
      act: () => void force(uid, mode, ''),
    });
    return;
  }
  ask({
    title,
    html: html`
      <p class="dialog-desc">将对账号 ${uid} 强制开启未成年人保护。开启后该账号不能自行退出，也没有保护密码；一起写信等入口会全部关闭。</p>
      ${
        mode === 'forcebulk' &&
        html`<p class="dialog-desc"><b>同设备关联：</b>同一设备上的其他账号也会一并强制开启，请确认这台设备确实由未成年人使用。</p>`
      }
      <label class="field"><span class="field-label">强制原因（会写入站内通知，10 - 200 字）</span>
        <textarea id="admReason" class="dialog-input" rows="3" maxlength="200">${wordsIn(reasonFor(uid)) || USUAL_REASON}</textarea></label>`,
    place: reasonFor(uid),
    okText: '确认强制开启',
    danger: true,
    read: (dialog) => ({ reason: typed(dialog, 'admReason') }),
    act({ reason }) {
      if (reason.length >= 10 && reason.length <= 200) {
        void force(uid, mode, reason);
        return;
      }
      setWords(reasonFor(uid), reason);
      toast('强制原因需为 10 - 200 字');
    },
  });
}

async function force(uid: string, mode: string, reason: string): Promise<void> {
  const isForced = ({ minorForced }: FlaggedMinor): boolean => minorForced === true;
  const isTheirs = (one: FlaggedMinor): boolean => one.uid === uid;
  await carryOut(
    `minor ${uid}`,
    async () => {
      if (mode === 'unforce') {
        await countOnce({
          name: `unforce ${uid}`,
          send: () => sendAdmin('/api/admin/minor/unforce', { uid }),
          look: async () => ((await askForMinors()).forced.some(isTheirs) ? null : {}),
          unsure: UNSURE,
        });
        tell('已解除平台强制', `账号 ${uid} 已恢复，申诉状态已同步。`);
      } else {
        const deviceBulk = mode === 'forcebulk';
        const body = { uid, deviceBulk, reason };
        const known = new Set(ui.minorZone.users.filter(isForced).map((one) => one.uid));
        const request = countOnce<Fields>({
          name: `force ${uid}`,
          what: mode,
          send: () => sendAdmin('/api/admin/minor/force', body),
          async look() {
            const { forced } = await askForMinors();
            const applied = forced.filter((one) => !known.has(one.uid));
            return forced.some(isTheirs) ? { applied } : null;
          },
          unsure: UNSURE,
        });
        const reply = await sendWords(reasonFor(uid), reason, request);
        tell('已强制开启', forcedWords(reply, deviceBulk));
      }
      adminRefreshAnew();
    },
    (error) => troubleOf(error, '操作'),
  );
}

function forcedWords({ applied, count }: Fields, deviceBulk: boolean): string {
  const names = listOf(applied, (one) => nameOf(record(one).name) || text(record(one).uid) || null);
  const all = number(count) || (Array.isArray(applied) && applied.length) || 1;
  const named = names.length ? `：${names.join('、')}` : '';
  return `本次共管控 ${all} 个账号${named}。${deviceBulk ? '同设备账号已一并处理。' : ''}`;
}

/** Answers an appeal against forced protection with `accept` or `reject`. */
export function adminMinorAppeal(id: string, action: string): void {
  if (!id) {
    toast('缺少申诉编号');
    return;
  }
  const accepts = action === 'accept';
  ask({
    title: accepts ? '复核后解除强制' : '维持平台强制',
    desc: accepts
      ? '确认该账号申诉理由成立，解除平台强制未成年人保护并关闭未成年人模式。'
      : '确认维持平台强制未成年人保护，本次申诉将标记为已驳回。',
    okText: accepts ? '确认解除' : '维持强制',
    danger: !accepts,
    act: () => void answerAppeal(id, accepts),
  });
}

async function answerAppeal(id: string, accepts: boolean): Promise<void> {
  const reply = accepts ? '复核通过，已解除平台强制。' : '复核后维持平台强制。';
  await carryOut(
    `appeal ${id}`,
    async () => {
      const action = accepts ? 'accept' : 'reject';
      await countOnce({
        name: `minor appeal ${id}`,
        what: action,
        send: () => sendAdmin('/api/admin/minor/appeal', { id, action, reply }),
        look: async () =>
          (await askForMinors()).appeals.some((one) => text(one.id) === id) ? null : {},
        unsure: UNSURE,
      });
      toast(accepts ? '申诉已通过，已解除强制' : '申诉已驳回，继续维持强制');
      adminRefreshAnew();
    },
    (error) => troubleOf(error, '复核'),
  );
}

function troubleOf(error: unknown, what: string): string {
  if (isShutOut(error)) return '登录已失效或管理员口令不对，请重新登录后台';
  const { status } = refusalOf(error);
  return status ? `${what}失败（HTTP ${status}）` : wordsOf(error, `网络连接失败，${what}未提交`);
}

type Typed = Readonly<Record<string, string>>;

/** A question whose answer counts once it has closed. What was typed is read before. */
function ask<T extends Typed>({
  read,
  act,
  ...dialog
}: DialogOptions & { read?(dialog: HTMLElement): T; act(typed: T): void }): void {
  let given = {} as T;
  const element = openDialog({
    ...dialog,
    className: 'adm-dialog',
    onOk() {
      if (read) given = read(element);
    },
    afterClose: () => act(given),
  });
}

/** The dialog before this one may still be fading, with fields of the same names. */
function typed(dialog: HTMLElement, id: string): string {
  const field = dialog.querySelector<HTMLInputElement | HTMLTextAreaElement>(`#${id}`);
  return field?.value.trim() ?? '';
}
