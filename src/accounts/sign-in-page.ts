import { act } from '../core/markup/act';
import { attr, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { objectionPlace } from '../shell/frame/objection';
import { ui } from '../shell/state/ui';
import { ABOUT_CODE, MAX_NAME, MAX_PASS, newCode } from './sign-in-form';

/** The door of the app: an account is created or entered here, or the visitor just looks around. */
export function renderAuth(): Markup {
  return html`
    <div class="page auth-page">
      <div class="scroll">
        <header class="auth-hero">
          <img src="brand-icon.png" alt="" width="60" height="60">
          <h1>岚汐</h1>
          <p>檀芷歌二创社区</p>
          <small>聊天 · 发帖 · 同好</small>
        </header>
        <div class="auth-box">
          ${ui.authNotice && html`<p class="auth-notice" role="status">${icon('alert')}<span>${ui.authNotice}</span></p>`}
          <div class="auth-tabs" role="tablist">${tabHTML('register', '注册')}${tabHTML('login', '登录')}</div>
          ${ui.authMode === 'login' ? signInForm() : newCode() ? codeHTML(newCode()) : registerForm()}
        </div>
        <p class="auth-foot">账号数据由岚汐统一管理，换设备登录即可继续使用<br>编号由系统随机分配，用户名全站唯一</p>
      </div>
    </div>`;
}

function tabHTML(mode: typeof ui.authMode, label: string): Markup {
  const isOn = ui.authMode === mode;
  return html`<button type="button" role="tab"${attr('class', isOn && 'on')} aria-selected="${isOn ? 'true' : 'false'}" ${act('auth-mode', mode)}>${label}</button>`;
}

/** In place of the form that has made the account: nobody should need it twice. */
function codeHTML(code: string): Markup {
  return html`
    <div class="auth-code"><h2>你的编号是<b>${code}</b></h2><p>${ABOUT_CODE}</p></div>
    <button type="button" class="btn btn-primary wide" ${act('do-register')}>开始使用</button>`;
}

function registerForm(): Markup {
  return html`
    <label class="field">
      <span class="field-label">用户名（选填）</span>
      <input id="authName" class="input" maxlength="${MAX_NAME}" autocomplete="off" spellcheck="false"
        enterkeyhint="go" placeholder="留空则使用「汐汐 + 编号」" value="${ui.draftName}">
      <span class="hint">用户名全站唯一，注册后不可与他人重复；资料可在登录后修改。</span>
    </label>
    ${objectionPlace('authName')}
    ${passwordField('设置登录口令', '6 - 20 位，建议字母加数字', '口令只用于登录，请妥善保管；忘记口令可联系官方团队协助重置。')}
    ${authAgreeHTML()}
    <button type="button" class="btn btn-primary wide"${attr('aria-busy', ui.regBusy && 'true')} ${act('do-register')}>创建账号</button>
    <div class="auth-links">
      <button type="button" ${act('guest-mode')}>暂不登录，先看看</button>
    </div>`;
}

function signInForm(): Markup {
  return html`
    <label class="field">
      <span class="field-label">编号或用户名</span>
      <input id="authAccount" class="input" maxlength="${MAX_NAME}" autocomplete="off" autocapitalize="off"
        spellcheck="false" enterkeyhint="go" placeholder="6 位编号，或注册时填的用户名" value="${ui.draftAccount}">
      <span class="hint">用户名与编号均可登录；口令错误时请联系官方团队协助。</span>
    </label>
    ${objectionPlace('authAccount')}
    ${passwordField('登录口令', '注册时设置的口令', '忘记口令无法自助重置，请联系官方团队协助。')}
    ${authAgreeHTML()}
    <button type="button" class="btn btn-primary wide${ui.logging && ' logging'}"${attr('disabled', ui.logging)} ${act('do-login')}>${ui.logging ? SIGNING_IN : '登录'}</button>
    <div class="auth-links">
      <button type="button" ${act('forgot-pass')}>忘记口令</button>
      <button type="button" ${act('guest-mode')}>暂不登录，先看看</button>
    </div>`;
}

const SIGNING_IN = html`<span class="spin"></span>正在登录…`;

function passwordField(label: string, placeholder: string, hint: string): Markup {
  return html`
    <label class="field" data-key="${ui.authMode}">
      <span class="field-label">${label}</span>
      <input id="authPass" class="input" type="password" maxlength="${MAX_PASS}" autocomplete="new-password"
        autocapitalize="off" spellcheck="false" enterkeyhint="go" placeholder="${placeholder}" value="${ui.draftPass}">
      <span class="hint">${hint}</span>
    </label>
    ${objectionPlace(ui.authMode)}`;
}

/** Whoever comes back to a form agrees anew; news in the background never take a consent back. */
function authAgreeHTML(): Markup {
  return html`
    <div class="agree" data-key="${ui.authMode}">
      <input id="authPolicy" type="checkbox" data-bound>
      <span><label for="authPolicy">我已阅读并同意</label><button type="button" ${act('rules', 'terms')}>《用户协议》</button><button type="button" ${act('rules', 'privacy')}>《隐私政策》</button><button type="button" ${act('rules', 'minor')}>《未成年人保护专项政策》</button></span>
    </div>
    ${objectionPlace(ui.authMode)}`;
}
