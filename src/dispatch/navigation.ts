import type { ActionTable } from '../core/markup/act';
import { checkUpdate, offerUpdate } from '../shell/news/update';
import { go, goBack, switchTab } from '../shell/page/navigate';
import { loadAgain } from '../shell/page/source';
import { markCommunityRead } from '../shell/state/community-read';
import { ui } from '../shell/state/ui';
import type { Tab } from '../shell/state/views';

const TABS: readonly string[] = [
  'messages',
  'community',
  'activity',
  'compose',
  'profile',
  'support',
] satisfies Tab[];

export const navigationActions = {
  tab: {
    run: (id, control) => openTab(id, control),
    guest: (id) => id === 'community' || id === 'activity',
  },
  'go-back': { run: () => goBack(), guest: true },
  'load-again': { run: (name) => loadAgain(name), guest: true },
  settings: { run: () => go('settings') },
  about: { run: () => go('about') },
  announce: { run: () => go('announce') },
  'force-update': {
    run: () => (ui.updateInfo ? offerUpdate() : checkUpdate({ force: true, manual: true })),
  },
} satisfies ActionTable;

function openTab(id: string | null, control?: HTMLElement): void {
  if (!isTab(id)) return;
  if (id === 'compose') {
    const button = control?.querySelector('.fab');
    button?.classList.add('tap');
    setTimeout(() => button?.classList.remove('tap'), 260);
    setTimeout(() => switchTab('compose'), 150);
    return;
  }
  if (id === 'community') markCommunityRead(true);
  switchTab(id);
}

function isTab(id: string | null): id is Tab {
  return id !== null && TABS.includes(id);
}

type Table = typeof navigationActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
