import { act } from '../core/markup/act';
import { html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { navBar } from '../shell/frame/nav-bar';
import { TOOLS, type Tool } from './tools';

/** Sites by fans for fans. They lie outside the app, which the tap on one says first. */
export function renderTools(): Markup {
  return html`
    <div class="page">
      ${navBar('社区工具栏')}
      <div class="scroll tools">
        <p class="tools-intro">这里整理了很多檀芷歌官方及粉丝二创的工具，希望对你有所帮助。</p>
        <section class="tools-note">
          <h2>${icon('shield')}关于转载</h2>
          <p>此页面的工具信息大多为转载，版权归属原作者。</p>
          <p>我们会持续更新此类工具，也欢迎联系我们反馈更多好用的工具。</p>
          <p>若侵权请联系我们，我们将及时下架。</p>
        </section>
        ${TOOLS.map(toolHTML)}
        <p class="tools-foot">更多工具会陆续整理在这里</p>
      </div>
    </div>`;
}

function toolHTML({ id, name, tag, desc, thumb }: Tool): Markup {
  return html`
    <button type="button" class="tool-card" ${act('open-tool', id)}>
      <img src="${thumb}" alt="" loading="lazy" decoding="async">
      <span class="row-main"><i class="tag">${tag}</i><b>${name}</b><small>${desc}</small></span>
      ${icon('chevronRight', 'chev')}
    </button>`;
}
