import { go } from '../shell/page/navigate';
import { render } from '../shell/page/render';
import { ui } from '../shell/state/ui';

/** The policies in the order of their tabs. */
export const RULES: Readonly<Record<string, string>> = {
  terms: '用户协议',
  privacy: '隐私政策',
  minor: '未成年人保护',
  support: '支持政策',
  community: '社区规范',
  copyright: '版权与投诉',
};

export function rulesTab(asked: string | null): string {
  return asked !== null && Object.keys(RULES).includes(asked) ? asked : 'terms';
}

export function openRules(tab: string | null): void {
  ui.rulesTab = rulesTab(tab);
  go('rules');
}

export function chooseRules(tab: string | null): void {
  ui.rulesTab = rulesTab(tab);
  render();
}
