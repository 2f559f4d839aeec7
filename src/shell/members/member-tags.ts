import { idMap } from '../../core/base/id-map';
import { emblem } from '../../core/markup/emblems';
import { html, type Markup, NOTHING } from '../../core/markup/html';
import { vBadge } from '../../core/markup/verify-badge';
import type { Person, Title } from '../../core/records';
import { ACHIEVEMENT_NAMES } from '../../core/rules/achievement-names';

type Anybody = Person | null | undefined;

/** Names of the titles that members can wear. */
const TITLE_MAP: Readonly<Record<string, string>> = idMap({
  ...ACHIEVEMENT_NAMES,
  titleNovice: '初入檀园',
  titleRegular: '常驻听众',
  titleCreator: '二创作者',
  titleFriend: '热情好友',
});

/** After a name: the team's badge, else the member's verification. */
export function nameTag(person: Anybody, official = false): Markup {
  if (official || person?.official) return html`<span class="badge-official">官方认证</span>`;
  return person?.v ? vBadge('', person.vType, person.vSub) : NOTHING;
}

export function minorTag(person: Anybody): Markup {
  if (!person || person.official || !(person.minorMode || person.minor)) return NOTHING;
  return html`<span class="badge-minor" title="该账号已开启未成年人保护">未成年人保护</span>`;
}

/** In the head of a profile; nothing for those who keep it to themselves. */
export function genderIcon(gender: string | undefined): Markup {
  if (gender !== 'male' && gender !== 'female') return NOTHING;
  const [sign, word] = gender === 'male' ? ['♂', '男'] : ['♀', '女'];
  return html`<span class="hero-gender g-${gender}" role="img" aria-label="${word}">${sign}</span>`;
}

/** The title that a member wears. */
export function titleTag(person: Anybody): Markup {
  const { key, name } = titleResolve(person);
  return name
    ? html`<span class="title-tag"><i>${emblem(key)}称号</i><b>${name}</b></span>`
    : NOTHING;
}

/** Both texts are empty when there is nothing to show. */
export function titleResolve(person: Anybody): Title {
  const worn = person?.title ?? person?.titleName ?? '';
  const key = (typeof worn === 'string' ? worn : worn.key).trim();
  const name = (typeof worn !== 'string' && worn.name.trim()) || nameOfTitle(key);
  return name ? { key, name } : { key: '', name: '' };
}

function nameOfTitle(key: string): string {
  if (!key) return '';
  const name = TITLE_MAP[key];
  // A bare key is no word for a screen; a Chinese one is the title itself.
  return name || (/^[a-z][\w-]*$/i.test(key) ? '' : key);
}
