/** The rules page, in the order in which a newcomer needs it. */
interface Section {
  title: string;
  /** Without words it shows what cells look like. */
  text?: readonly string[];
}

export const LEAD =
  '你和芷歌各有一张雷图，雷的位置不一样。比赛时只看得见自己的格子和她的进度；结束后，在对局详情里能看到两张完整的图。';

export const SECTIONS: readonly Section[] = [
  {
    title: '数字',
    text: ['数字是周围八格里雷的颗数。翻到 0，说明四周都安全，旁边的格子会自己打开。'],
  },
  {
    title: '两种操作',
    text: [
      '「掀开」用来打开格子。踩到雷不会输，这颗雷会标成“已排除”，同时冻结一会儿：第一次 3 秒，第二次 5 秒，从第三次起每次 8 秒。',
      '「插旗」用来标出你怀疑的格子，免得误点。再点一次，旗就收回。',
    ],
  },
  {
    title: '新手图例',
  },
  {
    title: '胜负',
    text: [
      '先打开全部安全格，或者先把每一颗雷都插对旗，就赢。两个人同时完成算平局。踩到一颗雷，其他的雷仍然藏着。',
    ],
  },
  {
    title: '难度',
    text: [
      '简单是 9×9，中等是 16×16，都会告诉你一共有几颗雷。',
      '困难是 16×16，固定 45 颗雷，不公布雷位，按十分钟左右设计，芷歌大约有百分之二的时候会出错。',
      '随机每局重新抽边长和雷数。不管哪一档，芷歌都看不到你的图。',
    ],
  },
  {
    title: '金币',
    text: [
      '每天第一次赢下困难，得 20 金币，一天一次。输了没有金币，可以接着玩。其他难度只记录成绩。',
    ],
  },
];

/** Each sign with its look and what it means. */
export const LEGEND: readonly (readonly [sign: string, look: string, text: string])[] = [
  ['3', '', '数字：周围 8 格里有几颗雷'],
  ['⚑', 'flag', '小旗：你或芷歌标记的雷'],
  ['💣', 'boom', '雷图标：踩到的雷（会爆炸并冻结）'],
  ['0', 'none', '空白格：周围没有雷，会自动扩开'],
];
