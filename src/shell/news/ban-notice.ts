import { openDialog } from '../frame/dialog';

/** A banned member who writes all the same is told why nothing goes out. */
export function showBanNotice(): void {
  openDialog({
    title: '账号已被封',
    desc: '您的账号已被封禁，当前无法签到、编辑资料、发帖、评论、点赞、送花或发送消息。\n\n处罚通知已发送到站内邮箱；如需申诉，请在登录页提交申诉或联系官方团队。',
    okText: '确认',
    cancelText: '',
  });
}
