import { pick } from '../core/base/text';

/** Lines that fit anywhere. */
const REPLY_GENERAL = [
  '懂了',
  '这个我也想说',
  '等我一下，我先把手上的弄完',
  '回头细说',
  '笑死',
  '好，那就这么定',
  '收到',
  '别急',
] as const;

/** The members of the demonstration stay with what their chat is about. */
const REPLY_BY_CHAT: ReadonlyMap<string, readonly string[]> = new Map(
  Object.entries({
    d_official: [
      '收到，我们核实一下',
      '已记录，会反馈给负责人',
      '这个问题需要你提供一下链接',
      '处理完了，你看下',
    ],
    g_main: [
      '这句好温柔，记下来了',
      '求完整版！我先去把耳机找出来',
      '转载记得先问作者哦',
      '我这边可以垫一版和声',
      '群里今天好热闹，我先潜一会儿',
    ],
    g_winter: [
      '分镜我改好了，晚点传上来',
      '雪落下来那一秒，音乐停半拍会不会更好',
      '周日过片前我把夜景补完',
      '收到，我对一下时间轴',
    ],
    g_tune: [
      '先把辅音往前挪一点再听听',
      '工程发上来，我晚上帮你看',
      '气声那一段少画两笔，反而更像她',
    ],
    d_demo1: ['嘿嘿，第二段我又修了一版', '你听到副歌那口气了吗', '好，我去把干声导出来'],
    d_demo2: ['我去调一下月亮的颜色', '线稿今晚给你', '发簪那里我再画细一点'],
    d_demo3: ['裙摆这次真的不穿模了', '你把动作文件发我，我试着绑一下', '等我渲染完这一帧'],
  }),
);

export function answerIn(chatId: string): string {
  return pick(REPLY_BY_CHAT.get(chatId) ?? REPLY_GENERAL) ?? '';
}
