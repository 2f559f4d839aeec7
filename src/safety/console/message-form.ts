import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { ui } from '../../shell/state/ui';

const CATEGORIES = [
  '系统通知',
  '官方补偿',
  '处罚通知',
  '举报结果',
  '活动公告',
  '认证通知',
] as const;

type ChipAction = 'admin-msg-mode' | 'admin-msg-scope' | 'admin-msg-cat';

function chips(
  label: string,
  action: ChipAction,
  chosen: string,
  choices: readonly (readonly [id: string, words: string])[],
): Markup {
  return html`
    <span class="field-label">${label}</span>
    <div class="adm-chips" role="group" aria-label="${label}">
      ${choices.map(([id, words]) => {
        const isOn = id === chosen;
        return html`<button type="button" class="${isOn ? 'chip active on' : 'chip'}"${attr('aria-pressed', String(isOn))}${act(action, id)}>${words}</button>`;
      })}
    </div>`;
}

export function adminMailPanelHTML(): Markup {
  const { mode, scope, category, target, subject, text, sending } = ui.adminMsg;
  const isMail = mode === 'mail';
  return html`
    <div class="adm-form">
      <p class="hint">站内邮件进入对方邮箱；私信进入对方聊天会话。群发发给全部正常账号，指定玩家只发给一个人。</p>
      ${chips('发送方式', 'admin-msg-mode', mode, [
        ['mail', '站内邮件'],
        ['dm', '私信'],
      ])}
      ${chips('发送范围', 'admin-msg-scope', scope, [
        ['all', '全部用户'],
        ['one', '指定玩家'],
      ])}
      ${
        scope === 'one' &&
        html`
          <label class="field-label" for="admMsgTarget">指定玩家（编号 / UID / 用户名）</label>
          <input id="admMsgTarget" class="input" type="text" autocomplete="off" autocapitalize="off" spellcheck="false"
            maxlength="60" placeholder="例如 201427 或 u201427" value="${target}">`
      }
      ${
        isMail &&
        html`
          ${chips(
            '消息分类',
            'admin-msg-cat',
            category,
            CATEGORIES.map((one) => [one, one] as const),
          )}
          <label class="field-label" for="admMsgSubject">邮件标题</label>
          <input id="admMsgSubject" class="input" type="text" autocomplete="off"
            maxlength="40" placeholder="例如：认证审核结果 / 活动通知" value="${subject}">`
      }
      <label class="field-label" for="admMsgText">正文</label>
      <textarea id="admMsgText" class="input" maxlength="2000" placeholder="${isMail ? '输入邮件正文…' : '输入私信内容…'}">${text}</textarea>
      <button type="button" class="btn btn-primary wide"${act('admin-msg-send')}${attr('disabled', sending)}>${sending ? '发送中…' : '发送'}</button>
    </div>`;
}

const FIELDS = { admMsgTarget: 'target', admMsgSubject: 'subject', admMsgText: 'text' } as const;

/** Every letter at once, so that neither a repaint nor another tab costs one. */
export function keepMessage(field: HTMLInputElement | HTMLTextAreaElement): void {
  const name = Object.hasOwn(FIELDS, field.id) && FIELDS[field.id as keyof typeof FIELDS];
  if (name) ui.adminMsg[name] = field.value;
}
