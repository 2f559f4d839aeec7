import { controlView, type Shown } from './control-view';
import type { Faults, Where } from './faults';
import type { Malice } from './hostile';
import type { App } from './http';
import { sendMail } from './mails';
import { type Neighbour, named } from './neighbours';
import { answerAppeal, decide } from './operator';
import { postsFor } from './post-replies';
import { reviewPost } from './posts';
import type { AppealKind } from './records';

interface Parts extends Shown {
  as(name: string): Neighbour;
}

/** What can go wrong, for the page's buttons. */
const HARMS: Readonly<Record<string, (faults: Faults, where: Where) => void>> = {
  '慢 2 秒': (faults, where) => faults.slow(2000, where),
  '慢 10 秒': (faults, where) => faults.slow(10_000, where),
  '出错 500': (faults, where) => faults.fail(500, where),
  '忙碌 503': (faults, where) => faults.fail(503, where),
  断开连接: (faults, where) => faults.cut(where),
  回执丢失: (faults, where) => faults.loseReply(where),
  没有应答: (faults, where) => faults.silence(where),
};

const MALICE: Readonly<Record<string, Malice>> = {
  混入标记: 'markup',
  危险地址: 'addresses',
  奇怪编号: 'ids',
  超长文字: 'huge',
  类型不对: 'types',
  缺少字段: 'missing',
};

/** /standin: the switches for people who try the app by hand. */
export function controlPage(app: App, parts: Parts): void {
  const { world, faults, as } = parts;

  app.get('/standin', (c) =>
    c.html(
      controlView(
        parts,
        { harms: Object.keys(HARMS), malices: Object.keys(MALICE) },
        c.req.query('said'),
      ),
    ),
  );

  app.post('/standin', async (c) => {
    const form = await c.req.parseBody();
    const value = (name: string) => String(form[name] ?? '');
    const where: Where = {
      path: value('path') || '/api/',
      times: Number(value('times')) || Infinity,
    };
    const to = value('to');
    const words = value('words') || '在吗？刚听完你推荐的那首歌。';

    const jobs: Record<string, () => unknown> = {
      fault: () => HARMS[value('harm')]?.(faults, where),
      malice: () => faults.hostile(MALICE[value('malice')] ?? 'markup', where),
      clear: () => faults.clear(),
      say: () => as(value('from')).say(to, words),
      post: () => as(value('from')).post(words, { tags: ['二创作品'] }),
      comment: () => as(value('from')).comment(newestOf(to), words),
      like: () => as(value('from')).like(newestOf(to)),
      follow: () => as(value('from')).follow(to),
      mail: () =>
        sendMail(world, named(world, to), {
          kind: 'reward',
          title: '一份小礼物',
          body: words,
          comp: { type: 'reward', flowers: 2, xp: 10, content: '官方团队', claimed: false },
        }),
      review: () => reviewPost(world, value('id'), value('yes') === '1'),
      decide: () => decide(world, value('action'), { reportId: value('id') }),
      appeal: () => {
        const member = world.members.get(value('id'));
        if (member) answerAppeal(world, member, value('kind') as AppealKind, value('yes') === '1');
      },
    };
    const newestOf = (name: string) => {
      const reader = named(world, value('from'));
      const [post] = postsFor(world, reader, named(world, name).uid);
      if (!post) throw new Error(`${name}还没有${reader.name}能看到的帖子。`);
      return post.id;
    };
    const said = await Promise.resolve()
      .then(() => jobs[value('do')]?.())
      .then(() => '好了。')
      .catch((error: unknown) => (error instanceof Error ? error.message : '没有成功'));
    return c.redirect(`/standin?said=${encodeURIComponent(said)}`, 303);
  });
}
