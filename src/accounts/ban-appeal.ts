import { API } from '../core/api';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { orUnsure } from '../shell/page/deed';
import { sendWords } from '../shell/words/words';

/** A banned member cannot sign in, so the appeal carries what was typed to prove who asks. */
export function appealDialog(account: string, pass: string): void {
  openDialog({
    title: '您的账号已被封禁',
    desc: '您的账号当前处于封禁状态，无法登录、发帖、评论或发送消息。您可以提交一次申诉，官方团队会在后台审核，处理结果会写进站内邮箱。',
    input: true,
    place: `appeal ${account}`,
    maxlength: 200,
    placeholder: '请说明申诉理由（不超过 200 字）',
    okText: '提交申诉',
    validate: (reason) => (reason.trim().length < 5 ? '请把申诉理由写清楚一点' : undefined),
    onOk: (reason) => appeal(account, pass, reason),
    otherwise: '申诉提交失败',
  });
}

async function appeal(account: string, pass: string, reason: string): Promise<void> {
  const unsure = '网络不稳定，不确定申诉是否已经提交';
  const request = orUnsure(API.appeal(account, pass, reason), unsure);
  await sendWords(`appeal ${account}`, reason, request);
  toast('申诉已提交，请等待官方处理');
}
