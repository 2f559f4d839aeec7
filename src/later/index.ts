import { act, addActions } from '../core/act';
import { html, type Markup } from '../core/html';
import { type IconName, icon } from '../core/icons';
import { addPages, type Page, pages } from '../shell/pages';
import type { Tab, View } from '../shell/views';
import { laterActions } from './actions';

/**
 * Screens that are still being built say so. A room that registers the real page wins, whichever of
 * the two loads first; take its line out here then. The folder goes with the last line.
 */
const SOON: Partial<Record<View, readonly [name: string, drawing: IconName]>> = {
  activity: ['互动', 'spark'],
  finale: ['演唱会', 'music'],
  support: ['福利', 'gift'],
  announce: ['公告', 'bell'],
  about: ['关于岚汐', 'help'],
  thanks: ['感谢有你', 'heart'],
};

/** Nothing lies behind these: they are left by their tab. */
const ROOTS: readonly string[] = ['activity', 'support'] satisfies Tab[];

addActions(laterActions);
for (const [view, [name, drawing]] of Object.entries(SOON)) {
  if (pages[view as View]) continue;
  const isRoot = ROOTS.includes(view);
  const draw = (): Markup => soonPage(name, drawing, !isRoot);
  addPages({ [view]: isRoot ? draw : ({ draw, hidesTabs: true } satisfies Page) });
}

function soonPage(name: string, drawing: IconName, canGoBack: boolean): Markup {
  return html`
    <div class="page">
      <div class="empty soon">
        ${icon(drawing)}
        <b>${name}</b>
        <small>正在布置，很快就好</small>
        ${canGoBack && html`<button type="button" class="btn" ${act('go-back')}>返回</button>`}
      </div>
    </div>`;
}
