import { byId, elementOf } from '../../core/markup/dom';
import { html } from '../../core/markup/html';
import { riseToTop } from './scroll';

/** The button comes when a page is scrolled this far, and leaves when it rests this long. */
const FAR = 420;
const RESTS = 1100;

const AREAS = ['.page .scroll', '.flower-scroll', '.thanks-scroll'];

export function installBackToTop(): void {
  const stage = byId('stage');
  if (!stage) return;
  const button = elementOf(html`
    <button type="button" id="toTopBtn" class="to-top" aria-label="回到顶部">
      <span class="to-top-arrow">↑</span><span class="to-top-text">回顶</span>
    </button>`);
  document.body.append(button);

  let area: Element | null = null;
  let top = 0;
  /** On the way up after a tap; the button has done its part. */
  let isRising = false;
  let frame = 0;
  let resting = 0;

  const hide = (): void => {
    clearTimeout(resting);
    button.classList.remove('show');
  };
  const sync = (): void => {
    frame = 0;
    const now = currentArea(stage);
    const moved = now === area && Math.abs(now.scrollTop - top) > 1;
    isRising &&= now.scrollTop > FAR && now.scrollTop <= top;
    area = now;
    top = now.scrollTop;
    if (top <= FAR) {
      hide();
    } else if (moved && !isRising) {
      button.classList.add('show');
      clearTimeout(resting);
      resting = window.setTimeout(hide, RESTS);
    }
  };

  // Scroll events do not rise, but all of them pass the document on their way down.
  const onScroll = ({ target }: Event): void => {
    if (!(target instanceof Element)) return;
    if (target.matches('.chat-scroll')) hide();
    else if (target === stage || target.matches('.scroll, .flower-scroll, .thanks-scroll')) {
      if (!frame) frame = requestAnimationFrame(sync);
    }
  };
  document.addEventListener('scroll', onScroll, { capture: true, passive: true });
  new MutationObserver(() => {
    hide();
    top = 0;
  }).observe(stage, { childList: true });
  button.addEventListener('click', () => {
    isRising = true;
    riseToTop(currentArea(stage));
    hide();
  });
  frame = requestAnimationFrame(sync);
}

function currentArea(stage: Element): Element {
  for (const area of AREAS) {
    const found = document.querySelector(area);
    if (found) return found;
  }
  return stage;
}
