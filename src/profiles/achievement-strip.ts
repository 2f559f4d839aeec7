import { OFFICIAL } from '../core/document/store-members';
import { act } from '../core/markup/act';
import { emblem } from '../core/markup/emblems';
import { attr, html, type Markup, NOTHING } from '../core/markup/html';
import type { Achievement, User } from '../core/records';
import { ACHIEVEMENTS, achOf, type Counters, OFFICIAL_MYTH } from '../core/rules/achievements';

const SHOWN = 3;

/** The few achievements that a profile shows. */
export function achStrip(user: User, stats: Counters = {}): Markup {
  const shown = chosenOf(user, stats);
  if (!user.uid && !shown.length) return NOTHING;
  return html`
    <div class="hero-chips achs">
      <span>成就展示</span>
      ${shown.map((one) => chipHTML(one, user.uid))}
    </div>`;
}

function chosenOf(user: User, stats: Counters): Achievement[] {
  const { uid, official, achievements = [], ach = [] } = user;
  if (official || uid === OFFICIAL) {
    return OFFICIAL_MYTH.map((key) => achievements.find((one) => one.key === key) ?? { key });
  }
  const listed = achievements.length ? achievements.filter((one) => one.got) : ach;
  const shown = listed.filter(isOn).slice(0, SHOWN);
  if (!uid) return shown;
  // What a member has taken off their profile must not come back to fill it up.
  const known = new Set([...listed, ...achievements.filter((one) => !isOn(one))].map(keyOf));
  const others = achOf(user, stats).filter((one) => one.got && isOn(one) && !known.has(one.key));
  return [...shown, ...others].slice(0, SHOWN);
}

function isOn({ on }: Achievement): boolean {
  return on !== false;
}

function keyOf({ key }: Achievement): string {
  return key;
}

/** Lists of the server may name an achievement by its key alone. */
function chipHTML(one: Achievement, uid: string | undefined): Markup {
  const known = ACHIEVEMENTS.find(({ key }) => key === one.key);
  const name = one.name || known?.name || '';
  const quality = one.quality || known?.quality;
  const rank = quality === 'myth' || quality === 'legend' ? quality : 'rare';
  const colour = one.color || known?.color;
  return html`
    <button type="button" class="ach ${rank}"${act('ach-detail', one.key)}${attr('data-uid', uid)}${attr('style', colour && `--c: ${colour}`)}>
      <i>${emblem(one.key)}${one.mark || known?.mark}</i><span>${name}</span>
    </button>`;
}
