import { Store } from '../core/document/store';
import { byId } from '../core/markup/dom';
import { objectTo } from '../shell/frame/objection';
import { ui } from '../shell/state/ui';

export const MAX_NAME = 12;
const MIN_PASS = 6;
export const MAX_PASS = 20;

/** The password that a member chooses; an old one may be of any length. */
export function canBePassword(pass: string): boolean {
  return pass.length >= MIN_PASS && pass.length <= MAX_PASS;
}

/** The number of the account that was made here a moment ago; empty without one. */
export function newCode(): string {
  return ui.freshAccount ? Store.get().me.code : '';
}

export const ABOUT_CODE =
  '编号由系统统一分配，好友可以通过编号或用户名找到你。\n请牢记编号与登录口令；忘记口令请联系官方团队协助重置。';

/** What was typed in the field, without the spaces around it. */
export function typedIn(id: string): string {
  return byId(id, HTMLInputElement)?.value.trim() ?? '';
}

/** Whoever reads the agreement first comes back to a filled form. */
export function keepSignInDrafts(): void {
  ui.draftName = byId('authName', HTMLInputElement)?.value ?? ui.draftName;
  ui.draftPass = byId('authPass', HTMLInputElement)?.value ?? ui.draftPass;
  ui.draftAccount = byId('authAccount', HTMLInputElement)?.value ?? ui.draftAccount;
}

export function policyAgreed(): boolean {
  if (byId('authPolicy', HTMLInputElement)?.checked) return true;
  objectTo('authPolicy', '请先阅读并勾选同意《用户协议》《隐私政策》《未成年人保护专项政策》');
  return false;
}

export function focusAuthName(): void {
  const field =
    byId('authName', HTMLInputElement) ??
    document.querySelector<HTMLInputElement>('#stage .auth-page .input');
  field?.focus();
  field?.setSelectionRange(field.value.length, field.value.length);
}

/** Whoever is in needs it no more, and the next one to see the form must not find it there. */
export function forgetPassword(): void {
  ui.draftPass = '';
  const field = byId('authPass', HTMLInputElement);
  if (field) field.value = '';
}
