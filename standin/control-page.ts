import { html } from 'hono/html';
import type { Faults, Where } from './faults';
import type { Malice } from './hostile';
import type { App } from './http';
import { sendMail } from './mails';
import { type Neighbour, named } from './neighbours';
import { answerAppeal, decide } from './operator';
import { reviewPost } from './posts';
import type { AppealKind, World } from './world';

interface Parts {
  world: World;
  faults: Faults;
  testMembers: readonly { name: string; code: string; pass: string }[];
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

const PLACES: Readonly<Record<string, string>> = {
  全部请求: '/api/',
  社区: '/api/posts',
  会话: '/api/chats',
  账号: '/api/me',
  上传: '/api/media',
  图片与音视频: '/media/',
};

/** /standin: the switches for people who try the app by hand. */
export function controlPage(app: App, parts: Parts): void {
  const { world, faults, as } = parts;

  app.get('/standin', (c) => c.html(page(parts, c.req.query('said') ?? '')));

  app.post('/standin', async (c) => {
    const form = await c.req.parseBody();
    const value = (name: string) => String(form[name] ?? '');
    const where: Where = { path: value('path') || '/api/', times: Number(value('times')) || 1e9 };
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
      const { uid } = named(world, name);
      return world.posts.find((post) => post.uid === uid)?.id ?? '';
    };
    const said = await Promise.resolve()
      .then(() => jobs[value('do')]?.())
      .then(() => '好了。')
      .catch((error: unknown) => (error instanceof Error ? error.message : '没有成功'));
    return c.redirect(`/standin?said=${encodeURIComponent(said)}`, 303);
  });
}

function page({ world, faults, testMembers }: Parts, said: string) {
  const names = [...world.members.values()].filter((one) => !one.official).map((one) => one.name);
  const me = testMembers[0]?.name;
  const options = (list: readonly string[], chosen?: string) =>
    list.map((one) => html`<option ${one === chosen ? 'selected' : ''}>${one}</option>`);
  const button = (job: string, label: string) =>
    html`<button name="do" value="${job}">${label}</button>`;
  const hidden = (fields: Record<string, string>) =>
    Object.entries(fields).map(
      ([name, value]) => html`<input type="hidden" name="${name}" value="${value}">`,
    );
  const choice = (fields: Record<string, string>, label: string) => html`
    <form method="post">${hidden(fields)}<button>${label}</button></form>`;
  const waiting = [
    ...world.posts
      .filter((post) => !post.xpReviewed)
      .map(
        (post) => html`<li>帖子：${post.text.slice(0, 30) || '（没有文字）'}
          ${choice({ do: 'review', id: post.id, yes: '1' }, '发放经验')}
          ${choice({ do: 'review', id: post.id, yes: '0' }, '不发放')}</li>`,
      ),
    ...world.reports
      .filter((report) => report.status === 'open')
      .map((report) => {
        const kind = report.type.match(/^appeal-(.+)$/)?.[1];
        const actions: [Record<string, string>, string][] = kind
          ? [
              [{ do: 'appeal', id: report.byUid, kind, yes: '1' }, '通过申诉'],
              [{ do: 'appeal', id: report.byUid, kind, yes: '0' }, '维持原判'],
            ]
          : (report.type === 'verify'
              ? [
                  ['approveVerify', '通过认证'],
                  ['rejectVerify', '驳回'],
                ]
              : [
                  ['delete', '删除内容'],
                  ['mute1', '禁言 1 天'],
                  ['ignore', '忽略'],
                ]
            ).map(([action = '', label = '']) => [{ do: 'decide', id: report.id, action }, label]);
        return html`<li>${report.reason || report.type}：${report.content.slice(0, 30)}
          ${actions.map(([fields, label]) => choice(fields, label))}</li>`;
      }),
  ];

  return html`<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>岚汐 · 替身服务器</title>
<style>
body{font:15px/1.7 system-ui,sans-serif;max-width:640px;margin:0 auto;padding:24px 20px 60px;
  color:#27323a;background:#f7f3ea}
h1{font-size:22px}h2{font-size:16px;margin:28px 0 8px}
form{display:inline-flex;flex-wrap:wrap;gap:8px;margin:2px 0}
button,select,input{font:inherit;padding:6px 12px;border:1px solid #cfc8b8;border-radius:10px;
  background:#fffdf8;color:inherit}
button{cursor:pointer}button:hover{border-color:#1c5f55}
input[name=words]{flex:1 1 100%}li{margin:6px 0}.said{color:#1c5f55}
</style>
<h1>岚汐 · 替身服务器</h1>
${said && html`<p class="said">${said}</p>`}
<p>可以登录的同好：${testMembers.map((one) => `${one.name}（${one.code}，口令 ${one.pass}）`).join('、')}。
管理口令：${world.adminPass}</p>

<h2>线路</h2>
<p>${faults.list().join('；') || '一切正常。'}</p>
<form method="post">
  <select name="path">${Object.entries(PLACES).map(
    ([label, path]) => html`<option value="${path}">${label}</option>`,
  )}</select>
  <select name="times"><option value="1">只下一次</option><option value="3">接下来 3 次</option>
    <option value="">一直</option></select>
  <select name="harm">${options(Object.keys(HARMS))}</select>${button('fault', '弄坏')}
  <select name="malice">${options(Object.keys(MALICE))}</select>${button('malice', '使坏')}
  ${button('clear', '全部恢复')}
</form>

<h2>同好在做的事</h2>
<form method="post">
  <select name="from">${options(names, testMembers[1]?.name)}</select>
  <span>对</span><select name="to">${options(names, me)}</select>
  <input name="words" placeholder="说点什么">
  ${button('say', '发私信')}${button('comment', '评论最新帖子')}
  ${button('like', '点赞')}${button('follow', '关注')}
  ${button('post', '发一条帖子')}${button('mail', '官方寄礼物')}
</form>

<h2>等待审核</h2>
<ul>${waiting.length ? waiting : html`<li>没有等待处理的内容。</li>`}</ul></html>`;
}
