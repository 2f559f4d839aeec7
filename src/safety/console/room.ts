import './console.css';
import { addActions } from '../../core/markup/act';
import { byId } from '../../core/markup/dom';
import { render } from '../../shell/page/render';
import { addPages } from '../../shell/state/pages';
import { ui } from '../../shell/state/ui';
import { consoleActions } from './actions';
import { look } from './find';
import { keepMessage } from './message-form';
import { renderAdmin } from './page';

addActions(consoleActions);

addPages({
  admin: {
    draw: renderAdmin,
    painted(isNew) {
      if (isNew) showChosenTab();
    },
    enter: (left) => byId('stage')?.addEventListener('input', onInput, { signal: left }),
  },
});

function onInput({ target }: Event): void {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return;
  if (target.id === 'admFind') {
    look(ui.adminTab, target.value);
    render();
  } else {
    keepMessage(target);
  }
}

/** The six do not fit on a phone side by side. */
function showChosenTab(): void {
  const tab = document.querySelector<HTMLElement>('.adm-tabs .on');
  const strip = tab?.parentElement;
  if (tab && strip) strip.scrollLeft = tab.offsetLeft - (strip.clientWidth - tab.offsetWidth) / 2;
}
