import { G } from '../../core/base/app';
import { isTeam } from '../../core/document/store-members';
import { attr, type Child, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { mediaUrl } from '../../core/markup/media-address';
import type { Frame, Person } from '../../core/records';
import { levelInfo } from '../../core/rules/levels';
import { AVATARS } from '../../core/rules/vocabulary';

/** Rings that come with a level, for members who wear no frame. */
const FRAME_DEFS = [
  { lv: 2, cls: 'av-frame-1', name: '静态细环' },
  { lv: 4, cls: 'av-frame-2', name: '流光环' },
] as const;

/** How large and where: a list, a comment, the head of a profile, its editor. */
export type AvatarSize = '' | 'sm' | 'mini' | 'me-ring' | 'lg me-ring';

type Anybody = Person | null | undefined;

/** The face of a member, in the ring that they wear. */
export function avatarHTML(given: Anybody, size: AvatarSize = ''): Markup {
  const person = given ?? {};
  const ring = frameClass(person);
  const classes = words(size, ring);
  const glint = size.includes('me-ring') && SHINES.test(ring) && GLINT;
  if (isTeam(person)) return picture('官', attr('src', 'official-avatar.jpg'), classes, glint);
  const letter = [...(person.name ?? '')][0] ?? '友';
  if (person.photo) {
    // A post may show the faces of hundreds who have commented on it.
    const source = html`${attr('src', mediaUrl(person.photo))}${size === 'mini' && LAZY}`;
    return picture(letter, source, classes, glint);
  }
  const [from, to] = AVATARS[(person.avatar ?? 0) % AVATARS.length] ?? DEFAULT_COLOURS;
  return html`<span class="${words('avatar', classes)}" style="--a: ${from}; --b: ${to}">${letter}${glint}</span>`;
}

/** Frames from whose ring light comes, where the face is large. In a list of a hundred it would cost too much. */
const SHINES = /av-frame-(2|lv4|official-gold|season-winter)$/;
const GLINT = html`<i class="fr-glint"></i>`;

const LAZY = attr('loading', 'lazy');
const [DEFAULT_COLOURS = ['', '']] = AVATARS;

export function groupAvatar(size: AvatarSize = ''): Markup {
  return html`<span class="${words('avatar group', size)}">${icon('users')}</span>`;
}

/** The letter shows until the picture has loaded, and stays when it never does. */
function picture(letter: string, source: Markup, classes: string, glint: Child): Markup {
  return html`<span class="${words('avatar photo is-loading', classes)}"><span class="avatar-fb">${letter}</span><img class="avatar-img"${source} alt="" decoding="async">${glint}</span>`;
}

function words(...classes: string[]): string {
  return classes.filter(Boolean).join(' ');
}

/** The classes of the ring: of the frame that is worn, else of the level. */
export function frameClass(person: Anybody): string {
  const worn = frameInfo(person);
  const style = (worn?.style || worn?.id || '').replace(/[^A-Za-z\d-]/g, '');
  if (style) return `av-frame-dyn av-frame-${style}`;
  const unlocked = frameUnlockedList(person);
  return FRAME_DEFS.filter((_, i) => unlocked[i]).pop()?.cls ?? '';
}

function frameInfo(person: Anybody): Frame | null {
  const worn = person?.frame ?? person?.frameId;
  if (!worn) return null;
  return typeof worn === 'string' ? { id: worn, name: '', style: '', resource: '' } : worn;
}

/** Which rings of `FRAME_DEFS` the member's level has reached. */
function frameUnlockedList(person: Anybody): boolean[] {
  if (!person) return FRAME_DEFS.map(() => false);
  const level = levelOf(person);
  return FRAME_DEFS.map(({ lv }) => G.TEST_ALL_FRAMES === true || level >= lv);
}

function levelOf(person: Person): number {
  const stated = person.level ?? person.lv;
  if (stated) return stated;
  return (person.xp ?? 0) > 0 ? levelInfo(person.xp, person).lv : 0;
}
