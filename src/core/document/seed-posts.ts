import { DAY, HOUR, MIN } from '../base/time';
import type { Comment, Post, User } from '../records';

export function seedPosts(now: number, users: Readonly<Record<string, User>>): Post[] {
  const author = (uid: string) => {
    const { name = '', avatar = 0 } = users[uid] ?? {};
    return { name, avatar };
  };
  const comment = (uid: string, past: number, text: string): Comment => {
    return { ...author(uid), text, ts: now - past };
  };
  const post = (id: string, uid: string, past: number, content: Partial<Post>): Post => {
    return {
      id,
      uid,
      ...author(uid),
      photo: '',
      ts: now - past,
      text: '',
      media: [],
      tags: [],
      likes: 0,
      liked: false,
      comments: [],
      ...content,
    };
  };

  return [
    post('p1', 'official', 50 * MIN, {
      official: true,
      text: [
        '「冬日来信」二创征集开始啦！',
        '翻唱、插画、MMD、短片都可以，只有一个主题：给芷歌的冬天写一封信。',
        '12 月 20 日 24:00 截稿，冬至那晚我们在社区一起拆信。',
        '发帖时选上话题「二创作品」，就算投稿成功。',
      ].join('\n'),
      media: [
        ['#7BA6FF', '#3C6DEE'],
        ['#CFE3F2', '#7FA3C7'],
      ],
      tags: ['公告'],
      likes: 96,
      comments: [comment('u_demo3', 40 * MIN, '雪地场景留给我！这次的脚印是真的会一步步踩出来')],
    }),
    post('p2', 'u_demo1', 2 * HOUR, {
      text: [
        '《初雪未寄》翻调完成！',
        '这次没有堆颤音，只把每句最后半拍的气息放轻，像怕吵醒谁。',
        '附上三张参数截图，想要工程的留言，我整理好一起发。',
      ].join('\n'),
      media: [
        ['#8FD3C8', '#2F7F86'],
        ['#F3D9B1', '#D79A6B'],
        ['#B9C6F2', '#6474C9'],
      ],
      tags: ['二创作品', '调音交流'],
      likes: 57,
      liked: true,
      comments: [
        comment('u_demo4', 80 * MIN, '副歌前那口气一出来，我手里的热茶都忘了喝。混音请务必留给我'),
        comment('u_demo5', 60 * MIN, '求工程！我先照着描三遍，再试着写自己的'),
      ],
    }),
    post('p3', 'u_demo2', 4 * HOUR, {
      text: [
        '画了在窗边等雪的芷歌。',
        '发簪上那几根细细的花茎描了两个晚上，灯亮起来的那一刻，觉得都值了。',
      ].join('\n'),
      media: [['#F6C48F', '#4B5C8C']],
      tags: ['绘画', '二创作品'],
      likes: 118,
      comments: [comment('u_demo1', 3 * HOUR, '这盏灯好暖。下一首的封面，可以约你吗？')],
    }),
    post('p4', 'u_demo4', 7 * HOUR, {
      text: [
        '人声和琵琶总在 3 kHz 附近打架：压琵琶就没了颗粒感，压人声又发闷。',
        '除了动态均衡，大家还有什么办法？琵琶是我自己录的，可以重来。',
      ].join('\n'),
      tags: ['求助'],
      likes: 12,
    }),
    post('p5', 'u_demo3', 11 * HOUR, {
      text: [
        '分享一套冬装外套的物理参数，下摆和围巾都调过，转圈不会再飞上天。',
        '拿去随便用，署名「青杉」就好。哪个动作穿模了告诉我，我来修。',
      ].join('\n'),
      media: [
        ['#A9C7B8', '#4E7D6E'],
        ['#E8B7B0', '#B5655F'],
      ],
      tags: ['MMD', '素材分享'],
      likes: 74,
    }),
    post('p6', 'u_demo6', DAY, {
      text: [
        '整理了 12 段自己拍的雪景空镜，有清晨的屋檐，也有夜里的路灯。',
        '做 PV 缺画面的朋友直接拿，剪完让我看一眼成片就好。',
      ].join('\n'),
      media: [['#DCE8F2', '#8AA4BF']],
      tags: ['二创作品', '素材分享'],
      likes: 38,
    }),
  ];
}
