import { html } from '../core/markup/html';
import { openDialog } from '../shell/frame/dialog';
import { render } from '../shell/page/render';
import { change } from '../shell/state/ui';
import { focusAuthName } from './sign-in-form';

/** The phone or its network has registered too many accounts today. */
export function explainBlock(message: string, isNetwork: boolean): void {
  const reason = isNetwork
    ? '当前网络环境今日注册账号过多，已触发批量注册拦截。请明天再试或联系官方团队。'
    : '该设备已命中风险库或今日注册账号过多，已触发注册拦截。管理员解除限制后才能注册。';
  openDialog({
    title: isNetwork ? '当前网络环境不可注册新账号' : '当前设备不可注册新账号',
    desc: html`${message || reason}<br><br><b>如认为这是误判，请在登录页提交申诉，或联系官方团队处理。</b>`,
    okText: '我知道了',
    cancelText: '',
    // The keyboard needs the dialog out of its way.
    onOk: () => void setTimeout(focusAuthName, 260),
  });
}

/** To be told that the name is taken, by oneself, helps nobody. */
export function leadToSignIn(name: string): void {
  openDialog({
    title: '刚才的注册可能已经成功',
    desc: `「${name}」已经是社区成员。如果是你刚才注册的，用这个用户名和口令登录即可；否则请换一个用户名。`,
    okText: '去登录',
    cancelText: '换用户名',
    onOk() {
      change({ authMode: 'login', draftAccount: name });
      render();
    },
  });
}
