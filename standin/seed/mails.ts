import { HOUR } from '../days';
import type { Mail } from '../records';
import { memberByName, type World } from '../world';

type MailSeed = Omit<Mail, 'id' | 'ts' | 'read'> & { hours: number; read?: boolean };

const EVERYBODY: readonly MailSeed[] = [
  {
    hours: 20,
    kind: 'reward',
    category: '澄音季',
    title: '澄音季签到礼',
    body: '谢谢你陪檀园走到这个冬天。一份小小的签到礼，请在附件里收下。\n祝你这周听到一首想循环的歌。',
    comp: {
      type: 'reward',
      flowers: 3,
      xp: 20,
      content: '澄音季期间登录过的同好每人一份',
      claimed: false,
    },
  },
  {
    hours: 9 * 24,
    read: true,
    kind: 'system',
    title: '欢迎来到岚汐',
    body: '这里是你的站内邮箱。举报处理结果、认证审核结果、回复提醒都会发到这里，不会打扰聊天。',
  },
];

const LINXI: readonly MailSeed[] = [
  {
    hours: 2.2,
    kind: 'reply',
    title: '云岫有信 评论了你的帖子',
    body: '“一会儿”这三个字太会了。第三段试试收在“远”？',
  },
  {
    hours: 50,
    kind: 'report',
    title: '举报处理结果：帖子',
    body: '你提交的举报已处理。处置方式：删除违规内容。\n谢谢你帮大家守着这里。',
  },
  {
    hours: 6 * 24,
    read: true,
    kind: 'system',
    title: '上传故障补偿',
    category: '补偿',
    body: '上周三晚上视频上传中断了四十分钟，给受影响的同好补上小花。抱歉让你等。',
    comp: {
      type: 'compensation',
      flowers: 5,
      xp: 0,
      content: '上周上传中断期间发布过内容的同好',
      claimed: true,
    },
  },
];

export function seedMails(world: World): void {
  for (const member of world.members.values()) {
    const own = member === memberByName(world, '林汐') ? LINXI : [];
    member.mails = [...own, ...EVERYBODY]
      .map(({ hours, read = false, ...mail }) => ({
        ...structuredClone(mail),
        id: world.nextId('mail'),
        read,
        ts: Math.round(world.now() - hours * HOUR),
        ...(mail.kind === 'reply' ? { postId: commented(world, mail.body) } : {}),
      }))
      .sort((a, b) => b.ts - a.ts);
  }
}

function commented(world: World, words: string): string {
  return world.posts.find((post) => post.comments.some((one) => one.text === words))?.id ?? '';
}
