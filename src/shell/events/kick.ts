import { API } from '../../core/api';
import { attempt } from '../../core/base/attempt';
import { Store } from '../../core/document/store';
import type { ServerEvents } from '../../core/server/event-stream';
import { clearWay } from '../frame/clear-way';
import { openDialog } from '../frame/dialog';
import { isFree, whenFree } from '../frame/when-free';
import { BAN } from '../news/notices';
import { applyView } from '../page/navigate';
import { render } from '../page/render';
import { change, ui } from '../state/ui';
import { isAtSignIn } from '../state/where';
import { leaveAccount } from '../sync/leave-account';

/** The server bans the account, which stays signed in to read why, or ends the session. */
export const onKick: ServerEvents['onKick'] = (reason = '', kind = '') => {
  if (kind === 'ban') ban(reason);
  else endSession(farewell(reason, kind));
};

/** Every request that is under way is refused, and the server's event says it, too. */
function ban(reason: string): void {
  Store.get().me.banned = true;
  Store.save();
  render();
  if (ui.accountNoticeKey === BAN) return;
  ui.accountNoticeKey = BAN;
  const what = reason || '您的账号已被封禁，当前无法发帖、评论或发送消息。';
  if (isFree()) {
    tellOfBan(what);
    return;
  }
  whenFree(() => {
    // Whoever was refused at the door has read it there by then.
    if (Store.get().me.banned && !isAtSignIn()) tellOfBan(what);
    else delete ui.accountNoticeKey;
  });
}

function tellOfBan(what: string): void {
  openDialog({
    title: '您的账号已被封禁',
    desc: `${what}\n\n处罚通知已发送到你的站内邮箱，可以先查看具体处置内容；如需申诉，请在登录页提交申诉。`,
    okText: '查看站内邮箱',
    cancelText: '知道了',
    onOk: () => clearWay(() => applyView('mail')),
  });
}

interface Farewell {
  title: string;
  desc: string;
  okText: string;
  /** Stays on the sign-in page after the dialog has gone. */
  notice: string;
}

function endSession({ title, desc, okText, notice }: Farewell): void {
  // Also without an account the phone asks for news, and is refused again and again. The door is still open
  // behind whoever reads the policies.
  if (!API.token && [ui, ...ui.stack].some(isAtSignIn)) {
    if (notice && ui.authNotice === notice) return;
    ui.authNotice = notice;
    render();
    whenFree(() => isAtSignIn() && openDialog({ title, desc, okText }));
    return;
  }
  attempt(API.logout);
  leaveAccount({ isKicked: true });
  change({
    tab: 'messages',
    authMode: 'login',
    authNotice: notice,
    stack: [],
    guest: false,
  });
  applyView('auth');
  openDialog({ title, desc, okText });
}

function farewell(reason: string, kind: string): Farewell {
  switch (kind) {
    case 'device':
      return {
        title: '风险设备提示',
        desc:
          reason ||
          '该设备已被官方风控封禁，设备上的相关账号已关联处罚。如认为误判，请在登录页提交申诉。',
        okText: '我知道了',
        notice:
          reason ||
          '当前设备已被官方风控封禁，设备上的关联账号已一并处理。如认为误判，请在登录页提交申诉。',
      };
    case 'session':
      return {
        title: '账号已在其他设备登录',
        desc: '您的账号已在另一台设备登录，这台设备已被下线。如非本人操作，请尽快修改密码，并确认账号是否被盗用。',
        okText: '重新登录',
        notice:
          '您的账号已在其他设备登录，当前设备已下线。如非本人操作，请尽快修改密码并联系官方团队。',
      };
    default:
      return {
        title: '您的账号已被封禁',
        desc:
          reason ||
          '您的账号已被封禁，当前无法登录、发帖、评论或发送消息。如需申诉，请在登录页提交申诉，或联系官方团队协助处理。',
        okText: '我知道了',
        notice: '',
      };
  }
}
