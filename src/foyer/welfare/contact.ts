import { OFFICIAL_WECHAT } from '../../core/base/settings';
import { Store } from '../../core/document/store';
import { act } from '../../core/markup/act';
import { html } from '../../core/markup/html';
import { openDialog } from '../../shell/frame/dialog';
import { go } from '../../shell/page/navigate';

const OFFICIAL_CHAT = 'd_official';

export function contactOfficial(): void {
  openDialog({
    title: '联系官方团队',
    html: html`
      <div class="dialog-desc">账号与登录口令问题、举报申诉、认证与合作咨询，请联系官方微信。备注你的编号，方便核对。</div>
      <div class="contact-row">
        <span>官方微信<b>${OFFICIAL_WECHAT}</b></span>
        <button type="button" class="btn small"${act('copy-wechat')}>复制微信号</button>
      </div>
      <p class="hint">官方不会主动索要账号口令、验证码或要求私下转账。</p>`,
    okText: '进入官方会话',
    cancelText: '关闭',
    onOk() {
      if (Store.findChat(OFFICIAL_CHAT)) go('chat', { chatId: OFFICIAL_CHAT });
    },
  });
}
