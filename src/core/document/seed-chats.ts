/*
 * Builds a fixed set of chats whose messages are dated back from a given moment, so their ages are
 * the same whenever it runs. The direct and group helpers add what is particular to their sort of
 * chat, and both pass through one function that turns lines into messages. Names of peers come
 * from the given users. Each call makes its chats anew and keeps nothing between calls.
 */
import { blankChat, blankMessage } from '../base/blank';
import { DAY, HOUR, MIN } from '../base/time';
import type { Chat, Message, User } from '../records';

/** Who said what, and how long ago. */
type Line = readonly [uid: string, past: number, text: string];

/**
 * The result keeps the order written here and is not sorted by time: g_winter, last active 52
 * minutes ago, stands before d_demo1 with 26.
 */
export function seedChats(now: number, users: Readonly<Record<string, User>>): Chat[] {
  // Later spreads win: fields in about replace the blank ones, but messages and updatedAt come
  // last and cannot be overridden through it.
  const chat = (id: string, about: Partial<Chat>, lines: readonly Line[]): Chat => {
    // Lines must run from the oldest to the newest, so the ages fall from one to the next: nothing
    // sorts them here.
    const messages = lines.map(([uid, past, text]): Message => {
      // No id is set, so messageKey falls back on sender, time and content. Two lines of one
      // sender with the same text would need different ages to count as two.
      return { ...blankMessage(), uid, text, ts: now - past };
    });
    // Takes the last line, not the greatest time: g_main ends with a line of 12 minutes ago and
    // gets now − 12 * MIN. Without lines the chat counts as updated now.
    return { ...blankChat(), id, ...about, messages, updatedAt: messages.at(-1)?.ts ?? now };
  };
  // The peer's uid also serves as the avatar. A peer missing from users gives an empty name
  // instead of an error.
  const direct = (id: string, peer: string, about: Partial<Chat>, lines: readonly Line[]) =>
    chat(id, { name: users[peer]?.name ?? '', peer, avatar: peer, ...about }, lines);
  const group = (id: string, name: string, about: Partial<Chat>, lines: readonly Line[]) =>
    chat(id, { type: 'group', name, avatar: 'group', ...about }, lines);

  // Unread counts and member numbers are set by hand and not derived: g_main says 128 members
  // while its list names six.
  return [
    direct('d_official', 'official', { official: true, pinned: true }, [
      ['sys', 2 * DAY, '这里是岚汐官方团队，申诉、认证咨询和合作都可以在这里说'],
      [
        'official',
        2 * DAY - 2 * MIN,
        '欢迎来到岚汐！先随便逛逛，喜欢谁的作品就去留句话，作者会高兴一整天。',
      ],
      [
        'official',
        2 * DAY - 3 * MIN,
        '檀园的规矩不多：好好说话，转载先问作者，用了别人的工程、画和模型记得署名。',
      ],
      [
        'official',
        2 * HOUR,
        '遇到问题直接发在这里就好。方便的话附上链接或截图，我们能更快帮你查清楚。',
      ],
    ]),
    group(
      'g_main',
      '檀芷歌二创交流总群',
      {
        owner: 'official',
        ownerName: '岚汐官方团队',
        members: 128,
        membersList: ['u_demo1', 'u_demo2', 'u_demo3', 'u_demo4', 'u_demo5', 'u_demo6'],
        notice: '友善交流，转载先问作者。发二创请写明原曲和素材来源，广告和引战会被请出群。',
        pinned: true,
        unread: 3,
      },
      [
        ['sys', 6 * DAY, '你已加入「檀芷歌二创交流总群」'],
        ['u_demo1', 2 * HOUR, '昨晚把副歌的气声重画了一遍，芷歌终于不像在赶末班车了'],
        ['u_demo2', 95 * MIN, '听到了！第二句收得好轻，我循环着它把雪夜那张线稿描完了'],
        ['u_demo4', 40 * MIN, '@听澜 干声借我垫一版和声？混好先发群里，大家尽管挑刺'],
        ['u_demo5', 32 * MIN, '我也想学气声……现在画出来像漏气的气球'],
        ['u_demo3', 12 * MIN, '裙摆今天终于不穿模了，代价是头发开始有自己的想法'],
      ],
    ),
    group(
      'g_winter',
      '冬日特典制作组',
      {
        owner: 'me',
        ownerName: '我',
        members: 12,
        membersList: ['u_demo1', 'u_demo2', 'u_demo3', 'u_demo6'],
        notice: '本周目标：定下分镜，收齐干声和窗边夜景的分层图。周日 20:00 一起过片。',
      },
      [
        ['sys', 4 * DAY, '你已加入「冬日特典制作组」'],
        [
          'u_demo6',
          3 * HOUR,
          '分镜排到 1 分 20 秒了。间奏想留八秒空镜，只放踩雪的声音，大家觉得呢？',
        ],
        ['u_demo2', 100 * MIN, '好！那我把窗边那张改成夜景，只留一盏灯，明晚给你分层文件'],
        ['me', 52 * MIN, '字幕我来对轴，周五前交第一版'],
      ],
    ),
    group(
      'g_tune',
      '翻调交流群',
      {
        owner: 'u_demo4',
        ownerName: users.u_demo4?.name ?? '',
        members: 26,
        membersList: ['u_demo1', 'u_demo4', 'u_demo5'],
        notice: '提问请附上工程文件和十秒试听，大家能更快听出问题在哪。',
      },
      [
        ['u_demo5', 5 * HOUR, '长音后面接「你」字总是糊成一团，是辅音拉太长了吗？'],
        [
          'u_demo1',
          4 * HOUR,
          '辅音往前挪 30 毫秒，再把前一个字的尾巴剪短些。还糊就发工程上来，我晚上帮你看',
        ],
      ],
    ),
    direct('d_demo1', 'u_demo1', { unread: 1 }, [
      ['u_demo1', 48 * MIN, '你好呀，我是刚进冬日特典组的听澜，负责调音，多多关照'],
      ['me', 40 * MIN, '欢迎欢迎！你刚发的《初雪未寄》我已经循环好多遍了'],
      ['u_demo1', 26 * MIN, '那悄悄给你听清唱版！先别外传，第二段我还想再修修'],
    ]),
    direct('d_demo2', 'u_demo2', {}, [
      ['u_demo2', 6 * HOUR, '封面的字放在左上，会不会压到她的发簪？'],
      ['me', 5 * HOUR, '往下挪一点吧，发簪完整了，月亮也露出来了'],
    ]),
    direct('d_demo3', 'u_demo3', {}, [
      ['u_demo3', DAY + 40 * MIN, '新模型绑好了，手指能单独动，芷歌终于可以弹琴啦'],
      ['me', DAY + 20 * MIN, '太好了，我先把弹琴的动作导进去试试'],
      ['u_demo3', DAY, '留意一下袖口，手抬过肩膀时可能会抖。抖了就截图给我，我来修'],
    ]),
  ];
}
