import { API } from '../../core/api';
import { type Fields, listOf, number, record, text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { html } from '../../core/markup/html';
import { wait } from '../../core/server/http';
import { Refusal, refusalOf } from '../../core/server/request';
import { openDialog } from '../../shell/frame/dialog';
import { toast, toastQuote } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { tell } from './carry-out';
import { sendAdmin } from './requests';

/** A message to thousands takes the server long, and to ask twice would send it twice. */
const PATIENCE = 180_000;
const GATEWAY_GAVE_UP = 504;

export async function adminMsgSend(): Promise<void> {
  const form = ui.adminMsg;
  if (form.sending) return;
  const { mode, scope, category } = form;
  const [words, subject, uid] = [form.text.trim(), form.subject.trim(), form.target.trim()];
  const objection =
    (!words && '请输入正文内容') ||
    (scope === 'one' && !uid && '请输入指定玩家的编号或 UID') ||
    (mode === 'mail' && !subject && '请填写邮件标题');
  if (objection) {
    toast(objection);
    return;
  }
  form.sending = true;
  render();
  let finish: () => void;
  try {
    const body = { mode, scope, category, text: words, subject, uid };
    const reply = API.isRemote()
      ? await sendAdmin('/api/admin/message', body, PATIENCE)
      : await sendHere(scope, uid);
    finish = () => showAdminMailResult(reply, mode);
  } catch (error) {
    finish = () => explain(error);
  }
  form.sending = false;
  render();
  finish();
}

function explain(error: unknown): void {
  const { status } = refusalOf(error);
  if (error instanceof Refusal) toastQuote(error.message);
  else if (status === 403) toast('管理员账号或口令不对');
  else if (status && status !== GATEWAY_GAVE_UP) toast(`发送失败（HTTP ${status}）`);
  else {
    tell(
      '不确定是否已经发出',
      '没有等到服务器的答复，消息可能已经送达。请先在邮箱或会话中核对，确认没有收到再重新发送。',
    );
  }
}

const MOMENT = 300;

/** The demonstration counts whom it would reach and delivers nothing. */
async function sendHere(scope: string, target: string): Promise<Fields> {
  await wait(MOMENT);
  const { me, users } = Store.get();
  if (scope === 'all') return { sent: Object.keys(users).length + 1, failed: 0 };
  const known = [me, ...Object.values(users)].flatMap(({ code, name }) => [code, name]);
  const wanted = target.toLowerCase();
  const isHit = [...Object.keys(users), ...known].some((one) => one?.toLowerCase() === wanted);
  if (isHit) return { sent: 1, failed: 0 };
  return { sent: 0, failed: 1, failedList: [{ uid: target, reason: '账号不存在' }] };
}

function showAdminMailResult(reply: Fields, mode: string): void {
  const title = `${mode === 'dm' ? '私信' : '站内邮件'}已发送`;
  const { sent, failed, failedList } = reply;
  const isCounted = typeof sent === 'number' || typeof failed === 'number';
  if (!isCounted && !Array.isArray(failedList)) {
    tell(title, '内容已提交到服务器，稍后可在邮箱或会话中核对。');
    return;
  }
  const failures = listOf(failedList, record);
  openDialog({
    title,
    html: html`
      <p class="dialog-desc">成功 ${number(sent)} 人，失败 ${number(failed)} 人。</p>
      ${
        number(failed) > 0 &&
        failures.length > 0 &&
        html`
          <details class="adm-failed">
            <summary>展开失败列表（${failures.length}）</summary>
            ${failures.map(
              ({ uid, reason }) =>
                html`<p><b>${text(uid) || '未知账号'}</b>${friendlyMailReason(text(reason))}</p>`,
            )}
          </details>`
      }`,
    okText: '我知道了',
    cancelText: '',
  });
}

/** The first that fits counts, for a reason may fit several. */
const REASONS: readonly (readonly [RegExp, string])[] = [
  [/^$/, '写入失败'],
  [/不存在|未找到|找不到|无此账号/, '账号不存在'],
  [/封禁|禁言|不可接收|无法接收|受限|注销|已删除/, '该账号当前不可接收'],
  [/写入|保存|数据库|disk/i, '写入失败'],
];

export function friendlyMailReason(reason: string): string {
  return REASONS.find(([pattern]) => pattern.test(reason))?.[1] ?? reason;
}
