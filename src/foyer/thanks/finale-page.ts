import { html, type Markup } from '../../core/markup/html';
import { navBar } from '../../shell/frame/nav-bar';

/** Her letter after the last concert of the year. */
export function renderFinale(): Markup {
  return html`
    <div class="page">
      ${navBar('演唱会收官')}
      <div class="scroll finale-page">
        <figure class="finale-poster">
          <img src="concert-finale.jpg" alt="檀芷歌 2026 无限澄音演唱会收官海报" width="780" height="1040">
          <figcaption><small>2026 · 无限澄音</small><b>檀芷歌演唱会完美收官</b></figcaption>
        </figure>
        <article class="finale-letter">
          <span class="eyebrow">A LETTER FOR YOU</span>
          <h2><span>茫茫人海，</span><span>感谢与你相遇。</span></h2>
          <p>还记得我们第一次见面吗？那天台下很暗，我看不清谁是谁，只听见有人跟着我轻轻唱，唱错了一个字，自己先笑了。从那以后，每次唱到那一句，我都会想起你。</p>
          <p>灯灭以后，我在台上多站了一会儿，听你们说着话往外走，有人还在哼最后一首。谢谢你留到那时候，也谢谢你，一直在我身边。</p>
          <p class="finale-sign">你好，我是檀芷歌。<br>谢谢你来，明年再见。</p>
          <span class="finale-seal">檀芷歌 · 2026 无限澄音</span>
        </article>
      </div>
    </div>`;
}
