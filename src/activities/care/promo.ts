import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';

/** An invitation to the zone for other pages. */
export function cardHTML(): Markup {
  return html`
    <button type="button" class="md-promo" data-md-open${act('mental-open')}>
      <small>澄音季 · 陪伴</small><b>关注心理健康</b>
      <span>心情打卡、放松练习、夜间树洞与求助渠道，留一点时间照顾自己</span><em>进入专区</em>
    </button>`;
}
