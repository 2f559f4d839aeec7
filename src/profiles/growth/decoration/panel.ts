import { Store } from '../../../core/document/store';
import { html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import { createLayer } from '../../../shell/frame/layer';
import { toast } from '../../../shell/frame/toast';
import { isGuest } from '../../../shell/state/guest';
import { ui } from '../../../shell/state/ui';
import { KINDS, type Kind } from './catalogue';
import { use } from './controls';
import { NO_ACCOUNT, renderBucket, WAITING } from './pieces';
import { equip, loadBucket, owns, trouble, wardrobe } from './wardrobe';

let tab: Kind = 'frame';

const layer = createLayer({ id: 'frLayer', label: '头像框与称号', draw });

/** Frames and titles, to try on and to wear. Without a kind that there is it opens where it was left. */
export function openDecoration(kind = tab): void {
  layer.open();
  showTab(Object.hasOwn(KINDS, kind) ? kind : tab);
}

export const closeDecoration = (): void => layer.close();
export const isDecorationOpen = (): boolean => layer.isOpen();

function showTab(kind: Kind): void {
  tab = kind;
  trouble.of = '';
  layer.paint();
  if (hasAccount()) void loadBucket(kind).then(layer.paint);
}

function hasAccount(): boolean {
  return !ui.guest && !isGuest();
}

function draw(): Markup {
  const tabButton = (kind: Kind): Markup => html`
    <button type="button" role="tab" class="${kind === tab && 'on'}" aria-selected="${kind === tab ? 'true' : 'false'}"${use('data-fr-tab', kind)}>${KINDS[kind].word}</button>`;
  return html`
    <div id="frBody">
      <header class="nav">
        <button type="button" class="icon-btn"${use('data-fr-close')} aria-label="返回">${icon('back')}</button>
        <div class="nav-mid"><h1 class="nav-title">${KINDS[tab].word}</h1><span class="nav-sub">试戴与装备</span></div>
      </header>
      <div class="fr-tabs" role="tablist">${tabButton('frame')}${tabButton('title')}</div>
      <div id="frScroll"><div id="frPage">${pageHTML()}</div></div>
    </div>`;
}

function pageHTML(): Markup {
  if (!hasAccount()) return NO_ACCOUNT;
  return wardrobe[tab].catalog.length ? renderBucket(tab) : WAITING;
}

export const taps = layer.addTaps({
  'data-fr-close': layer.close,
  'data-fr-tab'(kind) {
    if (kind !== tab) showTab(kind as Kind);
  },
  'data-fr-id': (id, { dataset }) => choose(dataset.frKind as Kind, id),
});

function choose(kind: Kind, id: string): void {
  const { catalog, equipped } = wardrobe[kind];
  const item = catalog.find((one) => one.id === id);
  // Who has never put anything on sees the first item marked, and may still want it.
  const isWorn = id === equipped && Boolean(Store.get().me[kind]);
  if (!item || isWorn) return;
  if (owns(kind, item)) void equip(kind, id);
  else toast(item.condition || `完成对应条件后可解锁该${KINDS[kind].word}`);
}
