import { Store } from '../core/document/store';
import { byId, elementOf } from '../core/markup/dom';
import { html } from '../core/markup/html';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import { applyTheme, currentTheme, type Theme } from '../shell/state/theme';

const SWITCH_AT = 560;
const DONE_AT = SWITCH_AT + 260;

const NAMES: Record<Theme, { loading: string; done: string }> = {
  sonavel: { loading: '澄音主题 · 暖纸深青', done: '已切换为澄音主题' },
  default: {
    loading: '默认主题 · 蓝色 · 核心功能不变',
    done: '已切换为默认主题 · 核心功能不变',
  },
};

export function switchTheme(): void {
  const next: Theme = currentTheme() === 'default' ? 'sonavel' : 'default';
  const cover = elementOf(html`
    <div class="theme-loading" role="status">
      <span class="tl-spin"></span>
      <b>正在切换主题</b>
      <small>${NAMES[next].loading}</small>
    </div>`);
  byId('frame')?.append(cover);
  setTimeout(() => {
    Store.get().settings.uiTheme = next;
    Store.save();
    applyTheme();
    render();
  }, SWITCH_AT);
  setTimeout(() => {
    cover.remove();
    toast(NAMES[next].done);
  }, DONE_AT);
}
