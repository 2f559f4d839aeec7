import { IS_TEST } from '../../core/base/identity';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { navBar } from '../../shell/frame/nav-bar';
import { type Release, releasesFor } from './releases';

export function renderAnnounce(): Markup {
  return html`
    <div class="page">
      ${navBar('公告与更新')}
      <div class="scroll news">
        ${releasesFor(IS_TEST).map(releaseHTML)}
        <p class="news-foot">${icon('shield')}正式开服公告会在这里与官方会话同步发布。</p>
      </div>
    </div>`;
}

function releaseHTML({ v, d, list }: Release): Markup {
  return html`
    <section class="news-card">
      <h2>${v}<time datetime="${d}">${d}</time></h2>
      <ul>${list.map((line) => html`<li>${line}</li>`)}</ul>
    </section>`;
}
