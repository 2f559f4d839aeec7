import { Store } from '../../core/document/store';

/** 澄音季 (warm paper, deep teal) or the plain look (white glaze, cobalt). Features are the same. */
export type Theme = 'sonavel' | 'default';

export function currentTheme(): Theme {
  return Store.get().settings.uiTheme === 'default' ? 'default' : 'sonavel';
}

export function applyTheme(): void {
  const theme = currentTheme();
  document.body.classList.toggle('theme-sonavel', theme === 'sonavel');
  document.body.classList.toggle('theme-default', theme === 'default');
}

/** Every installation begins in the season's theme once; later choices stay. */
export function moveToSeasonTheme(): void {
  const { settings } = Store.get();
  if (settings.themeMigratedSV) return;
  settings.themeMigratedSV = true;
  settings.uiTheme = 'sonavel';
  Store.save();
}
