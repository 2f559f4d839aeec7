import { html } from 'hono/html';
import type { Faults } from './faults';
import { appealKind } from './operator';
import type { Report } from './records';
import type { World } from './world';

export interface Shown {
  world: World;
  faults: Faults;
  testMembers: readonly { name: string; code: string; pass: string }[];
}

type Fields = Readonly<Record<string, string>>;

const PLACES: Fields = {
  全部请求: '/api/',
  社区: '/api/posts',
  会话: '/api/chats',
  账号: '/api/me',
  上传: '/api/media',
  图片与音视频: '/media/',
};

const STYLE = `
body{font:15px/1.7 system-ui,sans-serif;max-width:640px;margin:0 auto;padding:24px 20px 60px;
  color:#27323a;background:#f7f3ea}
h1{font-size:22px}h2{font-size:16px;margin:28px 0 8px}
form{display:inline-flex;flex-wrap:wrap;gap:8px;margin:2px 0}
button,select,input{font:inherit;padding:6px 12px;border:1px solid #cfc8b8;border-radius:10px;
  background:#fffdf8;color:inherit}
button{cursor:pointer}button:hover{border-color:#1c5f55}
input[name=words]{flex:1 1 100%}li{margin:6px 0}.said{color:#1c5f55}`;

const options = (list: readonly string[], chosen?: string) =>
  list.map((one) => html`<option ${one === chosen ? 'selected' : ''}>${one}</option>`);

const button = (job: string, label: string) =>
  html`<button name="do" value="${job}">${label}</button>`;

/** A button that carries its own answer. */
const answer = (fields: Fields, label: string) =>
  html`<form method="post">${Object.entries(fields).map(
    ([name, value]) => html`<input type="hidden" name="${name}" value="${value}">`,
  )}<button>${label}</button></form>`;

export function controlView(
  { world, faults, testMembers }: Shown,
  { harms, malices }: { harms: readonly string[]; malices: readonly string[] },
  said = '',
) {
  const names = [...world.members.values()].filter((one) => !one.official).map((one) => one.name);
  const [me, friend] = testMembers;
  const accounts = testMembers.map((one) => `${one.name}（${one.code}，口令 ${one.pass}）`);
  const waiting = [
    ...world.posts.filter((post) => !post.xpReviewed).map(postRow),
    ...world.reports.filter((report) => report.status === 'open').map(reportRow),
  ];
  return html`<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>岚汐 · 替身服务器</title>
<style>${STYLE}</style>
<h1>岚汐 · 替身服务器</h1>
${said && html`<p class="said">${said}</p>`}
<p>可以登录的同好：${accounts.join('、')}。管理口令：${world.adminPass}（后台由页面控制台里的 <code>G.app.go('admin')</code> 打开）</p>

<h2>线路</h2>
<p>${faults.list().join('；') || '一切正常。'}</p>
<form method="post">
  <select name="path">${Object.entries(PLACES).map(
    ([label, path]) => html`<option value="${path}">${label}</option>`,
  )}</select>
  <select name="times"><option value="1">只下一次</option><option value="3">接下来 3 次</option>
    <option value="">一直</option></select>
  <select name="harm">${options(harms)}</select>${button('fault', '弄坏')}
  <select name="malice">${options(malices)}</select>${button('malice', '使坏')}
  ${button('clear', '全部恢复')}
</form>

<h2>同好在做的事</h2>
<form method="post">
  <select name="from">${options(names, friend?.name)}</select>
  <span>对</span><select name="to">${options(names, me?.name)}</select>
  <input name="words" placeholder="说点什么">
  ${button('say', '发私信')}${button('comment', '评论最新帖子')}
  ${button('like', '点赞')}${button('follow', '关注')}
  ${button('post', '发一条帖子')}${button('mail', '官方寄礼物')}
</form>

<h2>等待审核</h2>
<ul>${waiting.length ? waiting : html`<li>没有等待处理的内容。</li>`}</ul></html>`;
}

function postRow({ id, text }: { id: string; text: string }) {
  return html`<li>帖子：${text.slice(0, 30) || '（没有文字）'}
    ${answer({ do: 'review', id, yes: '1' }, '发放经验')}
    ${answer({ do: 'review', id, yes: '0' }, '不发放')}</li>`;
}

function reportRow({ id, type, reason, content, byUid }: Report) {
  const kind = appealKind({ type });
  const decide = (action: string, label: string) => answer({ do: 'decide', id, action }, label);
  const appeal = (yes: string, label: string) =>
    answer({ do: 'appeal', id: byUid, kind: kind ?? '', yes }, label);
  const answers = kind
    ? [appeal('1', '通过申诉'), appeal('0', '维持原判')]
    : type === 'verify'
      ? [decide('approveVerify', '通过认证'), decide('rejectVerify', '驳回')]
      : [decide('delete', '删除内容'), decide('mute1', '禁言 1 天'), decide('ignore', '忽略')];
  return html`<li>${reason || type}：${content.slice(0, 30)} ${answers}</li>`;
}
