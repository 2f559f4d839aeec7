import { attr, html, type Markup, NOTHING } from '../../core/markup/html';
import { ui } from '../../shell/state/ui';
import { SPONSORS, THANKS_CREW, THANKS_SUPPORTERS } from './names';

/** Lets what belongs together come in one after the other. */
function delay(at: number, each: number): Markup {
  return attr('style', `animation-delay: ${(at * each).toFixed(2)}s`);
}

const OPENING = html`
  <p>人海这么大，两个人能遇见，已经很难得。</p>
  <p>偏偏我们喜欢的，还是同一个声音。</p>
  <p>谢谢你在二创这条路上，一直陪着我们。</p>`;

const SUPPORT = html`
  <span class="eyebrow">资金支持</span>
  <h3>每一份支持，都有名字</h3>
  <p>岚汐还只有一个空页面的时候，他们已经替它付了服务器的钱。</p>
  <p class="thanks-names">${THANKS_SUPPORTERS.map((name, i) => html`<span${delay(i, 0.07)}>${name}</span>`)}</p>
  <small>排名不分先后</small>
  <blockquote>你们给的每一分，后来都成了能听见的歌。<b>真的感谢有你！</b></blockquote>`;

const CREW = html`
  <p>屏幕后面还坐着许多人。有人改一个和弦改到天亮，有人为一缕头发重画了九遍。你看到的每一处，都有人这样做过。</p>
  <ul class="thanks-crew">${THANKS_CREW.map(([name, role], i) => html`<li${delay(i, 0.06)}><b>${name}</b><span>${role}</span></li>`)}</ul>
  <small>这里写不下所有人。你送来的每一份心意，我们都记得。</small>`;

const FUTURE = html`
  <p>往后还有很多个季节，想和你一起走过。</p>
  <p><b>星河滚烫，我们不散。</b></p>
  <div class="thanks-dots" aria-hidden="true"><i></i><i></i><i></i></div>
  <span class="eyebrow">支持厂商</span>
  <p class="thanks-names">${SPONSORS.map((name) => html`<span>@${name}</span>`)}</p>
  <p>感谢每一个在屏幕后认真做作品的人。</p>
  <small>支持者与制作名单统计至 11 月 28 日。如果漏了你，请告诉我们，我们马上补上。</small>`;

/** What each step of the letter says, in the order in which they are uncovered. */
const STEPS = [
  { className: 'thanks-opening', body: OPENING },
  { className: 'thanks-support', body: SUPPORT },
  { className: 'thanks-crew-block', body: CREW },
  { className: 'thanks-future', body: FUTURE },
] as const;

export const LAST_STEP = STEPS.length - 1;

export function thanksStepBody(step: number): Markup {
  const one = STEPS[step];
  if (!one) return NOTHING;
  const isNewest = step === ui.thanksStep;
  return html`<section class="thanks-block${isNewest && ' thanks-in'} ${one.className}" data-thanks-step="${step}">${one.body}</section>`;
}
