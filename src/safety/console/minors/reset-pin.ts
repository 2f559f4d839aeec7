import { type Fields, flag, text } from '../../../core/base/read';
import { OFFICIAL_WECHAT } from '../../../core/base/settings';
import { html } from '../../../core/markup/html';
import { openDialog } from '../../../shell/frame/dialog';
import { objectionPlace } from '../../../shell/frame/objection';
import { toast } from '../../../shell/frame/toast';
import { countOnce } from '../../../shell/page/deed';
import { ui } from '../../../shell/state/ui';
import { askForOverview } from '../books';
import { carryOut, tell, wordsOf } from '../carry-out';
import { adminAction } from '../requests';
import { adminRefreshAnew } from '../sync';

const TITLE = '重置未成年人保护密码';
/** A child could bind an address of its own, so none can be bound any more. */
const UNBOUND = `该账号还没有绑定安全邮箱，保护期间也不能绑定，后台不能直接生成临时保护密码。请让监护人联系官方微信 ${OFFICIAL_WECHAT} 人工核验。核验通过后，在「未成年专区」对该账号先「强制开启」，再「解除平台强制」，未成年人模式就会关闭。`;

/** A guardian has forgotten the PIN. Only whoever reads the account's security e-mail gets a new one. */
export function adminMinorReset(uid: string): void {
  const bound = ui.adminCache?.users.find((user) => user.uid === uid)?.securityEmail;
  if (!bound) {
    tell('不能直接重置保护密码', UNBOUND);
    return;
  }
  let typed = '';
  openDialog({
    title: `${TITLE} · 第 1 步`,
    html: html`
      <p class="dialog-desc">先核对绑定邮箱。与重置登录密码相同：系统会向这个邮箱生成 6 位验证码，验证通过后才重置。当前绑定：${bound}</p>
      <input class="dialog-input" type="text" inputmode="email" autocomplete="off" autocapitalize="off" spellcheck="false"
        maxlength="60" placeholder="输入该账号绑定的安全邮箱" aria-label="输入该账号绑定的安全邮箱">
      ${objectionPlace()}`,
    okText: '生成验证码',
    validate: (value) => (value.trim() ? undefined : '请输入安全邮箱'),
    onOk(value) {
      typed = value.trim();
    },
    afterClose: () => void prepare(uid, typed),
  });
}

async function prepare(uid: string, typed: string): Promise<void> {
  await carryOut(
    `pin ${uid}`,
    async () => {
      const reply = await adminAction({ action: 'minorPrepare', uid });
      const email = text(reply.email);
      if (reply.bound !== undefined && !flag(reply.bound)) {
        tell('没有绑定安全邮箱', UNBOUND);
      } else if (typed.toLowerCase() !== email.toLowerCase()) {
        toast('输入的安全邮箱与账号绑定邮箱不一致');
      } else {
        askForCode(uid, email, text(reply.body));
      }
    },
    (error) => wordsOf(error, '生成验证码失败'),
  );
}

function askForCode(uid: string, email: string, mail: string): void {
  openDialog({
    title: `${TITLE} · 第 2 步`,
    className: 'adm-dialog',
    html: html`
      <p class="dialog-desc">6 位验证码已生成，15 分钟内有效。把下面邮件发给 ${email}，等监护人把验证码回传后再继续。验证通过后，未成年人模式会暂时关闭，并生成一次临时保护密码。</p>
      <span class="field-label">安全验证邮箱</span><p class="adm-mail">${email}</p>
      <span class="field-label">可发送的邮件全文</span><p class="adm-mail">${mail}</p>
      <label class="field"><span class="field-label">邮箱收到的 6 位验证码</span>
        <input class="dialog-input" type="text" inputmode="numeric" autocomplete="off" maxlength="6" placeholder="输入 6 位验证码"></label>
      ${objectionPlace()}
      <p class="hint">如果验证码填错或过期，可以从后台重新生成；不要直接把验证码发给未成年人。</p>`,
    okText: '验证并重置',
    validate: (value) =>
      /^[0-9]{6}$/.test(value.trim()) ? undefined : '请输入邮箱收到的 6 位验证码',
    onOk: (value) => reset(uid, email, value.trim()),
    otherwise: '重置失败',
  });
}

/** A lost line must not cost the code, which a guardian had to read out. It is good for one reset. */
async function reset(uid: string, email: string, code: string): Promise<void> {
  const { tempPwd } = await countOnce<Fields>({
    name: `pin ${uid}`,
    send: () => adminAction({ action: 'minorReset', uid, email, code }),
    async look() {
      const { users } = await askForOverview();
      return users.some((user) => user.uid === uid && !user.minor) ? {} : null;
    },
    unsure: '不确定是否已经重置，请稍后再试',
  });
  tell(
    '保护密码已重置',
    `临时保护密码：${text(tempPwd) || '******'}。已同时写入该账号的站内邮箱，未成年人模式已暂时关闭。请让监护人登录后重新开启并立即更换密码。`,
    '我已记录',
  );
  adminRefreshAnew();
}
