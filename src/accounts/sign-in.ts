import { API } from '../core/api';
import { flag } from '../core/base/read';
import { Store } from '../core/document/store';
import { readAccount } from '../core/readers/read-account';
import { refusalOf } from '../core/server/request';
import { openDialog } from '../shell/frame/dialog';
import { objectTo, sayRefusal } from '../shell/frame/objection';
import { toast, toastError, toastQuote } from '../shell/frame/toast';
import { maybeAnnounce } from '../shell/news/notices';
import { render } from '../shell/page/render';
import { hideBoot } from '../shell/start/boot-mask';
import { change, ui } from '../shell/state/ui';
import { appealDialog } from './ban-appeal';
import { finishRemoteLogin } from './finish-sign-in';
import { forgetPassword, policyAgreed, typedIn } from './sign-in-form';
import { showProgress } from './sign-in-progress';

/** Signs in from the fields of the sign-in page. */
export function doLogin(): void {
  if (!policyAgreed()) return;
  const account = typedIn('authAccount');
  const pass = typedIn('authPass');
  if (!account) objectTo('authAccount', '请输入编号或用户名');
  else if (!pass) objectTo('authPass', '请输入登录口令');
  else if (API.isRemote()) void signIn(account, pass);
  else signInHere(account, pass);
}

async function signIn(account: string, pass: string): Promise<void> {
  if (ui.logging) return;
  const endProgress = showProgress();
  let reply: unknown;
  try {
    reply = await request(account, pass);
  } catch (error) {
    hideBoot();
    explain(error, account, pass);
    return;
  } finally {
    endProgress();
  }
  await finishRemoteLogin(reply);
}

const FAILED = '登录失败';

async function request(account: string, pass: string, cancelDelete = false): Promise<unknown> {
  ui.logging = true;
  try {
    render();
    const reply = await API.login(account, pass, cancelDelete);
    const { uid, name } = readAccount(reply) ?? {};
    if (!uid || !name) throw new Error(FAILED);
    return reply;
  } finally {
    ui.logging = false;
    render();
  }
}

function explain(error: unknown, account: string, pass: string): void {
  const { data } = refusalOf(error);
  if (flag(data.pendingDelete)) offerToStay(account, pass);
  else if (flag(data.banned)) appealDialog(account, pass);
  else sayRefusal(error, FAILED, { authPass: /口令|密码/, authAccount: /编号|用户名/ });
}

function offerToStay(account: string, pass: string): void {
  openDialog({
    title: '账号正在申请注销',
    desc: '当前账号正在申请注销流程中。继续登录将终止这次注销申请，账号恢复为正常状态。',
    okText: '继续登录',
    cancelText: '暂不登录',
    danger: true,
    onOk: () => void takeBackDeletion(account, pass),
  });
}

async function takeBackDeletion(account: string, pass: string): Promise<void> {
  if (ui.logging) return;
  let reply: unknown;
  try {
    reply = await request(account, pass, true);
  } catch (error) {
    toastError(error, FAILED);
    return;
  }
  await finishRemoteLogin(reply);
  toast('已终止注销申请，欢迎回来');
}

/** The demonstration's one account, on this phone. */
function signInHere(account: string, pass: string): void {
  const answer = Store.loginLocal(account, pass);
  if (!answer.ok) {
    objectTo(answer.error.includes('口令') ? 'authPass' : 'authAccount', answer.error);
    return;
  }
  forgetPassword();
  const { me, settings } = Store.get();
  delete settings.signedOut;
  Store.save();
  change({
    guest: false,
    freshAccount: false,
    view: settings.tutorialDone ? 'messages' : 'tutorial',
    tab: 'messages',
    tutStep: 0,
  });
  render();
  toastQuote(`欢迎回来，${me.name}`);
  maybeAnnounce();
}
