import { byId, elementOf } from '../core/dom';
import { html } from '../core/html';
import { readKey, writeKey } from '../core/storage';
import { Store } from '../core/store';
import type { StoredKey } from '../core/stored-keys';
import { dateKey } from '../core/time';
import { belongings } from './leave-account';
import { go } from './navigate';

/** False when there is none. */
export function closeBirthdaySplash(): boolean {
  const splash = byId('bdaySplash');
  splash?.remove();
  return splash !== null;
}
belongings.push(closeBirthdaySplash);

/** Congratulates once for each account and birthday. A tap beside its two buttons does not close it. */
export function maybeBirthdaySplash(): void {
  const { uid, name, birthdayToday, birthdayAge, serverDay } = Store.get().me;
  if (!birthdayToday || !uid) return;
  const key: StoredKey = `qnl.bdaySplash.${uid}.${serverDay || dateKey(Date.now())}`;
  if (readKey(key) === '1') return;
  writeKey(key, '1');

  closeBirthdaySplash();
  const splash = elementOf(html`
    <div id="bdaySplash" class="bday-splash" role="dialog" aria-modal="true" aria-label="生日祝福">
      <div class="bday-splash-card theme-sonavel">
        <img src="birthday-splash.jpg" alt="生日祝福">
        <div class="bday-splash-copy">
          <small>HAPPY BIRTHDAY</small>
          <b>祝你生日快乐</b>
          <span>${name} · 今天是你的生日${birthdayAge ? ` · ${birthdayAge} 岁` : ''}</span>
        </div>
        <div class="bday-splash-actions">
          <button type="button" class="btn ghost bday-splash-go">去生日专区</button>
          <button type="button" class="btn btn-primary bday-splash-ok">开心收下</button>
        </div>
      </div>
    </div>`);
  splash.querySelector('.bday-splash-ok')?.addEventListener('click', closeBirthdaySplash);
  splash.querySelector('.bday-splash-go')?.addEventListener('click', () => {
    closeBirthdaySplash();
    go('birthday');
  });
  document.body.append(splash);
}
