import { expect, test } from 'vitest';
import { mayBeQuoted } from './quotable';

const WORST = `我不想活了 想·死 好想死啊 割腕 想紫砂 好想自鲨 想似了 想去鼠了 不想醒来 不想再醒了 撑不下去了 真的熬不住 想解脱
  结束这一切吧 想从楼上跳下去 去另一个世界 没有我大家会更好 没人需要我 我就不该出生 昨晚又割了 吃了一把药 药吃多了
  爸又打我了 他一直碰我`;
const HARMLESS = `今天看到了海 我想吃似的那家面 这首歌听了一百遍 数学卷子做不完了 睡醒再说吧 我爸买了西瓜 药店对面有家书店
  老师夸我了 明天想去看你 没有你的歌睡不着 把土豆切了`;

test.each([
  [WORST, false],
  [HARMLESS, true],
])(
  'a letter never brings back a worst hour, however it was written, and knows it from other days',
  (lines, quoted) => {
    const wrong = lines.split(/\s+/).filter((line) => mayBeQuoted(line) !== quoted);
    expect(wrong).toEqual([]);
  },
);
