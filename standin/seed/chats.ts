/** Sender and words, or the address of a picture, sticker or voice in their place. */
export type Line = [by: string, words: string];

export interface GroupSeed {
  name: string;
  code: string;
  owner: string;
  notice: string;
  members: string;
  crowd: number;
  hours: number;
  unread?: number;
  pinned?: boolean;
  muted?: boolean;
  requests?: [by: string, note: string][];
  lines: readonly Line[];
}

export const GROUPS: readonly GroupSeed[] = [
  {
    name: '翻调互助小组',
    code: '620415',
    owner: '青灯调音台',
    notice: '提问请附工程截图和原曲时间点。互相听完再评价，先说喜欢的，再说可以更好的。',
    members: '林汐 阿檀的猫 三更灯火 半盏茶 砚秋 云岫有信',
    crowd: 61,
    hours: 0.1,
    unread: 4,
    pinned: true,
    lines: [
      ['sys', '你已加入「翻调互助小组」'],
      ['三更灯火', '今天有人交作业吗'],
      ['半盏茶', '我！八个小节变成十六个小节了'],
      ['青灯调音台', '放上来听听'],
      ['半盏茶', '/media/a_dengxia.mp3'],
      ['林汐', '第九小节那个“灯”字好亮'],
      ['阿檀的猫', '低频可以再让一点给鼓'],
      ['半盏茶', '让多少呀'],
      ['阿檀的猫', '200 那里减两个分贝，先试试'],
      ['青灯调音台', '第二段气口我标在工程里了'],
    ],
  },
  {
    name: '《听潮》歌词组',
    code: '620877',
    owner: '林汐',
    notice: '定稿截止周五 24 点。改动请写在文档里，不要只发在群里。',
    members: '潮信工作室 云岫有信 晚来天欲雪 砚秋',
    crowd: 0,
    hours: 6,
    requests: [
      ['听潮的人', '想帮忙校对，普通话一级乙等。'],
      ['小满未满', '可以旁听吗？保证安静！'],
    ],
    lines: [
      ['sys', '林汐 创建了群聊'],
      ['潮信工作室', '第二轨的词我们唱了一遍，“借”字拖四拍会糊'],
      ['林汐', '那改成“还”，开口音'],
      ['云岫有信', '“雾把路还给我们”？'],
      ['林汐', '对！就是这个'],
      ['砚秋', '/media/i_sketch.jpg'],
      ['砚秋', '内页先放这张，字压在右下角'],
      ['晚来天欲雪', '我来排版，今晚给第一版'],
    ],
  },
  {
    name: '收官夜拼图计划',
    code: '620036',
    owner: '柿柿如意',
    notice: '',
    members: '林汐 竹外一枝 暮山紫 听潮的人 一只橘子汽水 鹿鸣',
    crowd: 27,
    hours: 27,
    muted: true,
    unread: 3,
    lines: [
      ['sys', '你已加入「收官夜拼图计划」'],
      ['柿柿如意', '一共 48 块，还剩 11 块没人认领'],
      ['竹外一枝', '第 20 块给我'],
      ['一只橘子汽水', '我要有灯的那块！'],
      ['听潮的人', '剩下的海都归我'],
      ['柿柿如意', '第 17 块归我！'],
    ],
  },
];

export interface DirectSeed {
  /** The two members; the second one's unread messages are counted. */
  with: [string, string];
  hours: number;
  unread?: number;
  pinned?: boolean;
  lines: readonly Line[];
}

export const DIRECTS: readonly DirectSeed[] = [
  {
    with: ['阿檀的猫', '林汐'],
    hours: 0.6,
    unread: 2,
    lines: [
      ['阿檀的猫', '收官那段安可，你录下来了吗？'],
      ['林汐', '录了，开头在抖，因为我在哭'],
      ['阿檀的猫', '哈哈哈哈我也是'],
      ['阿檀的猫', '散场以后湖边还有人放灯'],
      ['林汐', '/media/a_voice.mp3'],
      ['阿檀的猫', '这个和声好干净。那我今晚把混音发你'],
      ['林汐', '好，不急，慢慢来'],
      ['阿檀的猫', '/media/i_cat_headphones.jpg'],
      ['阿檀的猫', '它也在等你的词'],
    ],
  },
  {
    with: ['砚秋', '林汐'],
    hours: 2,
    lines: [
      ['砚秋', '那两行字练好了吗'],
      ['林汐', '练了三张纸，越写越像菜单'],
      ['砚秋', '菜单也行，题在画上就是诗'],
      ['林汐', '/media/i_ink_flower.jpg'],
      ['砚秋', '这张很好！墨淡一点就更像你'],
      ['林汐', '/media/i_score_page.jpg'],
    ],
  },
  {
    with: ['竹外一枝', '林汐'],
    hours: 25,
    unread: 1,
    lines: [
      ['竹外一枝', '地址收到啦，簪子周三寄'],
      ['林汐', '不急，慢慢来，小心手'],
      ['竹外一枝', '/media/s_flower.png'],
    ],
  },
  {
    with: ['晚来天欲雪', '林汐'],
    hours: 74,
    lines: [
      ['晚来天欲雪', '谢谢你的小花 🌸'],
      ['林汐', '是那封信先打动我的'],
    ],
  },
  {
    with: ['半盏茶', '林汐'],
    hours: 120,
    unread: 1,
    lines: [['半盏茶', '林汐老师好！你的换气表我每天都在用，想当面说一声谢谢。']],
  },
  {
    with: ['砚秋', '阿檀的猫'],
    hours: 40,
    lines: [
      ['阿檀的猫', '猫的头像可以照着它画一张吗'],
      ['砚秋', '可以，先发十张照片，要正脸'],
      ['阿檀的猫', '它没有正脸，只有后脑勺'],
    ],
  },
  {
    with: ['暮山紫', '阿檀的猫'],
    hours: 9,
    unread: 2,
    lines: [
      ['暮山紫', '转身合集的音频能帮我压一下吗'],
      ['暮山紫', '片尾给猫署名'],
    ],
  },
];
