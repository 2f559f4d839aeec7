import { byId } from '../../core/markup/dom';
import { toast } from '../../shell/frame/toast';
import { saveAndShow, showPane } from '../state/panes';
import { ensure } from '../state/state';
import { loadStatusOnly } from './load';
import { showEnd } from './scroll';
import { chatUi } from './ui';

/** Opens the talk. Its arrow leads back to where it was opened. */
export function openChat(from: 'phone' | 'list'): void {
  Object.assign(chatUi(), {
    from,
    rulesOpen: ensure().chatRulesSkip ? false : null,
    freshTs: 0,
    isLoaded: false,
  });
  showEnd();
  showPane('chat', 'chat');
}

export function chatList(): void {
  Object.assign(chatUi(), { from: 'phone', rulesOpen: false });
  showPane('chatlist');
  void loadStatusOnly();
}

export function aiInfo(): void {
  chatUi().rulesOpen = false;
  showPane('aiinfo');
  void loadStatusOnly();
}

export function chatRules(): void {
  chatUi().rulesOpen = true;
  saveAndShow('note');
}

export function chatRulesClose(): void {
  ensure().chatRulesSkip = byId('zhiriRulesSkip', HTMLInputElement)?.checked ?? false;
  chatUi().rulesOpen = false;
  saveAndShow('note');
}

export function chatSearchToggle(): void {
  const hut = ensure();
  hut.chatSearch = !hut.chatSearch;
  saveAndShow();
  toast(hut.chatSearch ? '联网已开，需要查资料时芷歌会上网看看' : '联网已关，只按小屋里的事聊天');
}

export function chatImageClear(): void {
  ensure().chatImg = '';
  saveAndShow();
}
