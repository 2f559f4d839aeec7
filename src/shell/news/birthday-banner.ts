import { Store } from '../../core/document/store';
import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';

/** On the account's birthday, above the chats and above the community. */
export function birthdayBanner(more: string, place = ''): Markup | false {
  const { name, birthdaySelf, birthdayToday } = Store.get().me;
  return (
    Boolean(birthdaySelf?.filled && (birthdaySelf.today || birthdayToday)) &&
    html`
      <button type="button" class="birthday-banner ${place}"${act('birthday')}>
        <span class="bday-cake">🎂</span>
        <span class="row-main"><b>祝你生日快乐，${name}</b><small>${more}</small></span>
        <span class="go">进入 ›</span>
      </button>`
  );
}
