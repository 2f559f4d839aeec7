import { hash } from '../../core/base/hash';
import { excerpt } from '../../core/base/text';
import { DAY } from '../../core/base/time';
import { dayStart, hutSeed, rand } from '../day/days';
import { shortCity, skyNow } from '../day/weather';
import { ensure } from '../state/state';
import { saveSoon } from '../state/sync';
import { linesSaid } from '../talk/messages';
import texts from '../texts/letters.json';
import { fridgePhrase, fridgeSummary } from './diary';
import { mayBeQuoted } from './quotable';

export interface Letter {
  /** Title and body. */
  t: string;
  b: string;
  /** What the sky was like, for letters that belong to a season. */
  wx?: string;
}

/** Read marks and written letters are kept by place: new ones go to the end. */
export const ALL_LETTERS: readonly Letter[] = [...texts.letters, ...texts.seasonLetters];

const LETTER_MIN_GAP = 1;
const LETTER_MAX_GAP = 3;

let made: { first: number; seed: number; days: number[] } | null = null;

/** The days of the letters. They follow from the hut's first day and its seed. */
function letterSchedule(): readonly number[] {
  const hut = ensure();
  const first = dayStart(hut.roomStart || Date.now());
  const seed = hutSeed(hut);
  if (made?.first === first && made.seed === seed) return made.days;
  const lot = rand(hash(`letters|${seed}`));
  let at = first;
  const days = ALL_LETTERS.map((_, i) => {
    if (i === 0) return at;
    at += (LETTER_MIN_GAP + Math.floor(lot() * (LETTER_MAX_GAP - LETTER_MIN_GAP + 1))) * DAY;
    return at;
  });
  made = { first, seed, days };
  return days;
}

export function letterDate(i: number): number {
  return letterSchedule()[i] ?? Date.now();
}

export function isRead(i: number): boolean {
  return ensure().mailRead[`l${i}`] ?? false;
}

/** How many letters have come. The next one waits until all before it are read. */
export function letterUnlocked(): number {
  const today = dayStart();
  const due = letterSchedule().filter((at) => dayStart(at) <= today).length;
  const unread = ALL_LETTERS.findIndex((_, i) => !isRead(i));
  const read = unread < 0 ? ALL_LETTERS.length : unread;
  return Math.max(1, read, Math.min(due, read + 1));
}

/** What is new in her mailbox, notices of the house included. */
export function mailUnreadCount(): number {
  const letters = ALL_LETTERS.slice(0, letterUnlocked()).filter((_, i) => !isRead(i));
  return letters.length + ensure().mailNotices.filter(({ read }) => !read).length;
}

/** A letter as it was when it first lay in the mailbox. */
export function letterBody(i: number): string {
  const hut = ensure();
  const known = hut.mailBodies[`l${i}`];
  if (known) return known;
  const letter = ALL_LETTERS[i] ?? ALL_LETTERS[0];
  const recent = lastUserLine();
  const body = fillLetter(
    letter as Letter,
    recent,
    texts.closings[i % texts.closings.length] ?? '',
  );
  hut.mailBodies[`l${i}`] = body;
  saveSoon();
  return body;
}

function fillLetter({ b, wx }: Letter, recent: string, closing: string): string {
  const hut = ensure();
  const city = shortCity(hut.weather?.city.trim());
  const sky = (skyNow(hut)?.text || wx || '今天屋里很安静').replace(/。$/, '');
  const words: Readonly<Record<string, string>> = {
    name: hut.name || '你',
    wx: city ? `${sky}，${city}的天` : sky,
    city: city || '这座城',
    fridge: fridgeSummary(),
    fridgePhrase: fridgePhrase(),
    recent: recent ? `“${recent}”` : unquoted(),
  };
  const isNew = recent && !b.includes('{recent}');
  const whole = isNew ? `${b}\n\n${closing}` : b;
  return whole.replace(/\{(\w+)\}/g, (all, name: string) => words[name] ?? all);
}

/** Nobody who has talked to her, perhaps of their worst hour, is told that they have not. */
function unquoted(): string {
  return linesSaid().length ? '我一直记着你' : '你还没怎么跟我说话，但我一直记着你';
}

const QUOTED = 42;
/** What has fewer signs was said in passing. */
const SHORTEST = 6;
/** What she ate or does is nothing to come back to weeks later; what becomes of the member is. */
const asksOfHer = (line: string): boolean =>
  /(吗|呢|什么|干嘛|[?？])$/.test(line) && !line.includes('我');

/** What the member last said to her that she may come back to, and has not come back to yet. */
function lastUserLine(): string {
  const letters = Object.values(ensure().mailBodies).join();
  for (const line of linesSaid()) {
    if (!mayBeQuoted(line)) break;
    if ([...line].length < SHORTEST || asksOfHer(line)) continue;
    const quote = excerpt(line, QUOTED);
    if (!letters.includes(`“${quote}”`)) return quote;
  }
  return '';
}
