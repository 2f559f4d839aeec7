import { OFFICIAL_WECHAT } from '../core/base/settings';
import { act } from '../core/markup/act';
import { html } from '../core/markup/html';
import { openDialog } from '../shell/frame/dialog';

export function forgotPass(): void {
  openDialog({
    title: '忘记登录口令',
    html: html`
      <div class="pass-help">
        <b>用用户名也能直接登录</b>
        <p>登录支持编号或用户名。只记得用户名时，输入用户名与登录口令即可，系统会自动匹配编号，无需单独找回编号。</p>
        <b>忘记登录口令</b>
        <p>口令不支持自助重置。请联系官方微信 ${OFFICIAL_WECHAT}，并提供用户名与编号，工作人员核实后会协助重置。</p>
      </div>
      <div class="contact-row">
        <span>官方微信<b>${OFFICIAL_WECHAT}</b></span>
        <button type="button" class="btn small" ${act('copy-wechat')}>复制微信号</button>
      </div>`,
    okText: '我知道了',
    cancelText: '关闭',
  });
}
