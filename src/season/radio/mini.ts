import { byId, closest, elementOf } from '../../core/markup/dom';
import { html } from '../../core/markup/html';
import { paint } from '../../core/markup/paint';
import { mustRadioWait } from '../../media/hand-off';
import { close, open } from '../overlay';
import { current, onRadioChange, session } from './state';

let element: HTMLElement | null = null;

/** The radio on its way through the app: between page and tabs, outside of every page. */
function renderMini(): void {
  const track = current();
  document.body.classList.toggle('has-radio', session.mini);
  if (!session.mini || !track) {
    element?.remove();
    element = null;
    return;
  }
  element ??= build();
  const isOn = session.state?.playing && !mustRadioWait();
  paint(
    element,
    html`
      <button type="button" class="sv-mini-main" data-mini="expand">
        <span class="sv-mini-disc ${isOn ? 'spin' : 'paused'}"></span>
        <span class="sv-mini-tx"><b>${track.title || '一起听'}</b><small>${track.by || '全服一起听'} · ${isOn ? '小窗播放中' : '已暂停'}</small></span>
      </button>
      <button type="button" class="sv-mini-x" data-mini="close" aria-label="关闭小窗">×</button>`,
  );
}
onRadioChange(renderMini);

function build(): HTMLElement {
  const made = elementOf(html`<div class="sv-mini"></div>`);
  made.addEventListener('click', ({ target }) => {
    const control = closest(target, '[data-mini]');
    if (control?.dataset.mini === 'expand') open('listen');
    else if (control) close();
  });
  byId('frame')?.append(made);
  return made;
}
