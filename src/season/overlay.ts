import { attempt } from '../core/base/attempt';
import { html } from '../core/markup/html';
import { postAudioPlaying } from '../media/audio-state';
import { stopCommunityAudio } from '../media/post-audio';
import { createLayer } from '../shell/frame/layer';
import { syncStatusBar } from '../shell/frame/system-bars';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';
import type { Pane, PaneId } from './pane';
import { stop as stopRadio } from './radio/session';
import { session as radio, changed as radioChanged } from './radio/state';

/** The pane in the overlay. Its number tells one opening from the next, so that nothing typed stays. */
let shown: { id: PaneId; run: number } = { id: 'home', run: 0 };
let life = new AbortController();

const layer = createLayer({
  id: 'svLayer',
  label: '澄音季',
  draw: () =>
    html`<div id="svLayerBody" class="sv-layer-body" data-key="${shown.run}">${pane()?.draw()}</div>`,
  enter(left) {
    left.addEventListener('abort', () => {
      life.abort();
      // What the page shows may have changed beneath.
      render();
    });
  },
  back() {
    if (!pane()?.back?.()) close();
  },
  atStake: () => pane()?.atStake?.() ?? '',
  // Songs play on while the member reads something else.
  giveWay: () => (shown.id === 'listen' ? minimise() : close()),
  bars: () => pane()?.bars?.() ?? { status: '#FFFFFF', darkIcons: true, foot: '#FFFFFF' },
});

export const { isOpen, paint } = layer;

const panes: Partial<Record<PaneId, Pane>> = {};

/** Each part of the season adds its own panes. */
export function addPanes(table: Partial<Record<PaneId, Pane>>): void {
  Object.assign(panes, table);
  for (const { taps = {} } of Object.values(table)) layer.addTaps(taps);
}

export const taps = layer.addTaps({ 'data-sv-close': close });

function pane(): Pane | undefined {
  return panes[shown.id];
}

/** Opens a pane by its name; the season's home for any other. */
export function open(kind: string, { inside = false }: { inside?: boolean } = {}): void {
  if (kind === 'mbti' && !inside) {
    show('ask');
    return;
  }
  if (kind === 'listen') endPostAudio();
  else stopRadio();
  show(kind === 'board' || kind === 'listen' || kind === 'mbti' ? kind : 'home');
}

/** Closes the overlay, and ends the radio even in its small player. */
export function close(): void {
  layer.close();
  stopRadio();
}

/** The radio plays on while the member looks at something else. */
export function minimise(): void {
  radio.mini = true;
  layer.close();
  radioChanged();
}

function show(id: PaneId): void {
  life.abort();
  life = new AbortController();
  shown = { id, run: shown.run + 1 };
  layer.open();
  syncStatusBar();
  pane()?.enter?.(life.signal);
}

function endPostAudio(): void {
  attempt(() => {
    if (!postAudioPlaying()) return;
    stopCommunityAudio();
    toast('已停止帖子音频，进入全服一起听');
  });
}
