import './birthday-card.css';
import { byId, elementOf } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import type { Me } from '../../core/records';
import { putOnTop, takeAway } from '../frame/on-top';
import { go } from '../page/navigate';

/** A tap beside its two buttons does not close it. */
export function showCard(me: Me): void {
  const element = elementOf(splashHTML(me));
  byId('frame')?.append(element);
  const close = (): void => {
    element.remove();
    takeAway(splash);
  };
  const splash = { element, back: close, close };
  element.querySelector('.bday-splash-ok')?.addEventListener('click', close);
  element.querySelector('.bday-splash-go')?.addEventListener('click', () => {
    close();
    go('birthday');
  });
  putOnTop(splash);
}

function splashHTML({ name, birthdayAge }: Me): Markup {
  return html`
    <div id="bdaySplash" class="bday-splash" role="dialog" aria-modal="true" aria-label="生日祝福">
      <div class="bday-splash-card theme-sonavel">
        <img src="birthday-splash.jpg" alt="生日祝福">
        <div class="bday-splash-copy">
          <small>HAPPY BIRTHDAY</small>
          <b>祝你生日快乐</b>
          <span>${name} · 今天是你的生日${birthdayAge ? ` · ${birthdayAge} 岁` : ''}</span>
        </div>
        <div class="bday-splash-actions">
          <button type="button" class="btn ghost bday-splash-go">去生日专区</button>
          <button type="button" class="btn btn-primary bday-splash-ok">开心收下</button>
        </div>
      </div>
    </div>`;
}
