import { DAY, dayKey } from '../days';
import { addMember } from '../new-member';
import type { Member } from '../records';
import { OFFICIAL, type World } from '../world';

interface Seed extends Partial<Member> {
  name: string;
  code: string;
  /** Days in a row with a check-in, up to yesterday. */
  streak: number;
  /** Days since the registration. */
  days: number;
}

const MEMBERS: readonly Seed[] = [
  {
    name: '林汐',
    code: '382104',
    pass: 'chaoxin26',
    days: 296,
    streak: 12,
    avatar: 5,
    photo: '/media/av_crane.jpg',
    bio: '写词，偶尔调音。\n耳机里常年住着一片海。',
    note: '写词',
    gender: 'female',
    genderVisible: true,
    xp: 3260,
    flowers: 23,
    flowerReceived: 128,
    securityEmail: 'linxi@example.com',
    birthday: { calendar: 'solar', y: 2001, m: 9, d: 17 },
    title: { key: 'achNight', name: '深夜调音' },
  },
  {
    name: '阿檀的猫',
    code: '205917',
    pass: 'yunxiu26',
    days: 211,
    streak: 4,
    avatar: 1,
    photo: '/media/av_cat.jpg',
    bio: '混音练习中，主业是给猫开罐头。',
    note: '混音',
    xp: 640,
    flowers: 9,
    flowerReceived: 31,
  },
  {
    name: '砚秋',
    code: '118046',
    days: 412,
    streak: 36,
    avatar: 3,
    photo: '/media/av_hill.jpg',
    bio: '画水，画灯，画她的背影。\n约稿请先私信说说想法。',
    note: '画师',
    vType: 'yellow',
    vSub: '画师',
    xp: 5120,
    flowers: 46,
    flowerReceived: 402,
    title: { key: 'achCreator', name: '创作新星' },
    frame: { id: 'season-winter', name: '冬日限定环', style: 'season-winter' },
  },
  {
    name: '青灯调音台',
    code: '120733',
    days: 405,
    streak: 21,
    avatar: 2,
    photo: '/media/av_tea.jpg',
    bio: '翻调 / 教程 / 工程互助\n一口气能听三百遍。',
    note: '调音师',
    vType: 'yellow',
    vSub: '调音师',
    xp: 4380,
    flowers: 18,
    flowerReceived: 256,
  },
  {
    name: '柿柿如意',
    code: '164290',
    days: 320,
    streak: 9,
    avatar: 4,
    photo: '/media/av_persimmon.jpg',
    bio: '做 MMD 的，布料已经会走路了。',
    note: 'MMD',
    xp: 2310,
    flowers: 12,
    flowerReceived: 97,
  },
  {
    name: '竹外一枝',
    code: '177512',
    days: 288,
    streak: 0,
    avatar: 2,
    photo: '/media/av_bamboo.jpg',
    bio: '木头、铜丝和一点点耐心。',
    note: '手工',
    xp: 1540,
    flowers: 7,
    flowerReceived: 64,
  },
  {
    name: '三更灯火',
    code: '100318',
    days: 430,
    streak: 88,
    avatar: 7,
    bio: '最早一批住进檀园的人。',
    note: '翻唱',
    xp: 7240,
    levelOverride: 6,
    flowers: 60,
    flowerReceived: 511,
    nameColor: '#C47A12',
    frame: { id: 'lv4', name: '流光头像框', style: 'lv4' },
  },
  {
    name: '潮信工作室',
    code: '130066',
    days: 380,
    streak: 2,
    avatar: 5,
    photo: '/media/av_wave.jpg',
    bio: '檀芷歌同人音乐企划。征集中的岗位见置顶帖。',
    note: '音乐企划',
    vType: 'blue',
    vSub: '工作室认证',
    xp: 1980,
    flowerReceived: 143,
  },
  {
    name: '暮山紫',
    code: '213358',
    days: 176,
    streak: 6,
    avatar: 3,
    bio: '看展、喝茶、截她的每一帧。',
    note: '剪辑',
    xp: 870,
    flowerReceived: 22,
  },
  {
    name: '听潮的人',
    code: '219401',
    days: 160,
    streak: 3,
    avatar: 0,
    bio: '住在海边，所以《潮信》是我的早安铃。',
    xp: 455,
    flowerReceived: 15,
  },
  {
    name: '晚来天欲雪',
    code: '226087',
    days: 133,
    streak: 1,
    avatar: 7,
    bio: '',
    xp: 510,
    flowerReceived: 18,
  },
  {
    name: '鹿鸣',
    code: '240915',
    days: 92,
    streak: 2,
    avatar: 4,
    bio: '高三，周末才在。',
    xp: 236,
    flowerReceived: 4,
    minor: {
      on: true,
      pwd: '246810',
      forced: false,
      forcedAt: 0,
      forceReason: '',
      appealCount: 0,
      appealStatus: 'none',
    },
  },
  {
    name: '云岫有信',
    code: '251173',
    days: 75,
    streak: 14,
    avatar: 1,
    photo: '/media/av_letter.jpg',
    bio: '每周写一封寄不出去的信。',
    xp: 690,
    flowerReceived: 40,
  },
  {
    name: '半盏茶',
    code: '268830',
    days: 41,
    streak: 0,
    avatar: 6,
    bio: '刚开始学调音，请多指教！',
    xp: 142,
    flowerReceived: 2,
  },
  {
    name: '一只橘子汽水',
    code: '277045',
    days: 26,
    streak: 2,
    avatar: 1,
    bio: '咕噜咕噜。',
    xp: 96,
  },
  { name: '小满未满', code: '283962', days: 9, streak: 3, avatar: 2, xp: 44 },
  { name: '汐汐600318', code: '600318', days: 2, streak: 0, avatar: 0, xp: 5 },
  {
    name: '夜航船',
    code: '199204',
    days: 240,
    streak: 0,
    avatar: 7,
    bio: '路过。',
    xp: 380,
    flowerReceived: 3,
    scoreLog: [
      { title: '多次刷屏', value: -28, detail: '重复发布相同内容', ts: 0, by: '官方团队' },
    ],
  },
];

/** Who follows whom, beside the official team: each line follows all names after the colon. */
const FOLLOWS = `
林汐: 阿檀的猫 砚秋 青灯调音台 柿柿如意 竹外一枝 三更灯火 潮信工作室 暮山紫 听潮的人 晚来天欲雪 鹿鸣 云岫有信
阿檀的猫: 林汐 砚秋 青灯调音台 暮山紫 柿柿如意
砚秋: 青灯调音台 林汐 柿柿如意 竹外一枝 三更灯火 暮山紫 阿檀的猫 云岫有信 听潮的人 晚来天欲雪 潮信工作室
青灯调音台: 砚秋 林汐 三更灯火 阿檀的猫 潮信工作室 半盏茶 柿柿如意 竹外一枝 云岫有信 暮山紫 听潮的人
柿柿如意: 砚秋 林汐 青灯调音台 三更灯火 阿檀的猫 一只橘子汽水
竹外一枝: 砚秋 林汐 三更灯火 青灯调音台
三更灯火: 砚秋 青灯调音台 林汐 柿柿如意 竹外一枝
潮信工作室: 青灯调音台 砚秋 林汐
暮山紫: 林汐 砚秋 阿檀的猫 青灯调音台 云岫有信
听潮的人: 林汐 砚秋 青灯调音台
晚来天欲雪: 林汐 砚秋
鹿鸣: 林汐 三更灯火 砚秋
云岫有信: 林汐 砚秋 青灯调音台 暮山紫
半盏茶: 青灯调音台 林汐 砚秋
一只橘子汽水: 柿柿如意 林汐 砚秋
小满未满: 砚秋 林汐 青灯调音台
夜航船: 三更灯火
`;

export function seedMembers(world: World): void {
  const now = world.now();
  addMember(world, {
    uid: OFFICIAL,
    code: '100001',
    name: '岚汐官方团队',
    photo: '/media/av_official.jpg',
    note: '官方',
    bio: '岚汐由一群喜欢檀芷歌的人维护。账号、举报与认证问题都可以在这里找到我们。',
    official: true,
    officialCert: true,
    vType: 'blue',
    vSub: '官方账号',
    xp: 9000,
    joined: now - 440 * DAY,
    following: [],
  });
  // Tests run several communities in one process, and each changes its members.
  for (const { days, streak, ...given } of structuredClone(MEMBERS)) {
    const member = addMember(world, { ...given, joined: now - days * DAY });
    for (let ago = streak; ago > 0; ago--) member.checkins.push(dayKey(now - ago * DAY));
    member.streakBest = streak;
    if (member.securityEmail) member.securityEmailAt = now - 40 * DAY;
    if (member.minor.on) member.minor.since = now - 26 * DAY;
    for (const entry of member.scoreLog) entry.ts = now - 12 * DAY;
  }

  const byName = new Map([...world.members.values()].map((member) => [member.name, member]));
  for (const line of FOLLOWS.trim().split('\n')) {
    const [name = '', others = ''] = line.split(': ');
    for (const other of others.split(' ')) {
      const uid = byName.get(other)?.uid;
      if (uid) byName.get(name)?.following.push(uid);
    }
  }
  seedBirthdays(now, byName);
  const me = byName.get('林汐');
  for (const [i, name] of ['一只橘子汽水', '小满未满'].entries()) {
    const uid = byName.get(name)?.uid;
    if (uid) me?.followNotices.push({ uid, ts: now - (9 - 5 * i) * 3_600_000 });
  }
}

/** Somebody always has a birthday today. One of them keeps the date to themselves. */
function seedBirthdays(now: number, byName: ReadonlyMap<string, Member>): void {
  const [, m = 1, d = 1] = dayKey(now).split('-').map(Number);
  for (const [i, name] of ['夜航船', '汐汐600318'].entries()) {
    const member = byName.get(name);
    if (!member) continue;
    member.birthday = { calendar: 'solar', y: 2000, m, d };
    member.birthdayShow = i === 0;
  }
}
