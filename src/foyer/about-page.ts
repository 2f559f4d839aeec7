import { VERSION } from '../core/base/identity';
import { OFFICIAL_WECHAT } from '../core/base/settings';
import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { navBar } from '../shell/frame/nav-bar';
import { type Row, rowHTML } from './parts';

const ROWS: readonly Row[] = [
  { sign: icon('spark'), name: '更新日志', value: `v${VERSION}`, control: act('announce') },
  { sign: icon('shield'), name: '用户协议与社区规范', control: act('rules', 'terms') },
  { sign: icon('lock'), name: '隐私政策', control: act('rules', 'privacy') },
  {
    sign: icon('users'),
    name: '联系官方团队',
    about: `官方微信 ${OFFICIAL_WECHAT}`,
    value: '复制',
    control: act('contact-official'),
  },
  {
    sign: icon('compass'),
    name: '官方网站',
    about: '下载最新版本',
    value: '打开',
    control: act('open-web'),
  },
];

export function renderAbout(): Markup {
  return html`
    <div class="page">
      ${navBar('关于岚汐')}
      <div class="scroll about">
        <div class="about-head">
          <img src="brand-icon.png" alt="" width="84" height="84">
          <h2>岚汐</h2>
          <p>檀芷歌二创社区 · v${VERSION}</p>
        </div>
        <div class="list">${ROWS.map(rowHTML)}</div>
        <p class="about-foot"><b>岚汐</b>面向檀芷歌二创同好的聊天与社区应用</p>
      </div>
    </div>`;
}
