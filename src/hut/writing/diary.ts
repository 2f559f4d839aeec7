import { DAY, dayKey } from '../../core/base/time';
import { esc, html, type Markup } from '../../core/markup/html';
import { NAMELESS } from '../coins/wallet';
import { dayNumber, dayStart, hutSeed, rand } from '../day/days';
import { isLookingOut, isSkyKnown, shortCity, weatherFor } from '../day/weather';
import { namesOf } from '../kitchen/foods';
import type { DiarySnapshot } from '../state/record';
import { ensure } from '../state/state';
import { saveSoon } from '../state/sync';
import DIARIES from '../texts/diary.json';

export const PAGES: number = DIARIES.length;

/** When she writes: the first page on the hut's first day, then every two to four days. */
function dates(): number[] {
  const hut = ensure();
  const lot = rand(hutSeed(hut));
  let at = dayStart(hut.roomStart || Date.now());
  return DIARIES.map((_, i) => {
    if (i === 0) return at;
    // Both lots are drawn every time, or the later ones would change.
    const [more, evenMore] = [lot() < 0.42, lot() < 0.18];
    at += (2 + Number(more) + Number(evenMore)) * DAY;
    return at;
  });
}

/** How many pages there are today, at least one. */
export function writtenCount(): number {
  const today = dayStart();
  return Math.max(1, dates().filter((at) => dayStart(at) <= today).length);
}

/** A page as it was when it was first seen: its weather, its names and her fridge stay those of the day. */
export function diarySnapshot(i: number): DiarySnapshot {
  const hut = ensure();
  const known = hut.diarySnap[i];
  if (known) {
    const body = stripLegacyDiaryTail(known.body);
    if (body !== known.body) {
      known.body = body;
      saveSoon();
    }
    return known;
  }
  const { t: title = '', b = '' } = DIARIES[i] ?? {};
  const ts = dates()[i] ?? Date.now();
  const wx = entryWx(ts);
  const page = { ts, title, wx, body: fill(b, wx), savedAt: Date.now() };
  // She finishes today's page once she has looked out of the window.
  if (!wx && isLookingOut(hut)) return page;
  hut.diarySnap[i] = page;
  saveSoon();
  return page;
}

/** 杭州晴，12°C today, or nothing while nobody knows; without the city on other days. */
function entryWx(at: number): string {
  const isToday = dayKey(at) === dayKey();
  if (isToday && !isSkyKnown(ensure())) return '';
  const { text, temp, city } = weatherFor(at);
  const place = isToday ? shortCity(city) : '';
  return `${place}${text || '晴'}${temp === undefined ? '' : `，${Math.round(temp)}°C`}`;
}

/** Puts the day into a text of hers. The result is stored as markup: escaped text and marked names. */
function fill(template: string, wx: string): string {
  const hut = ensure();
  const words: Readonly<Record<string, string>> = {
    name: `<span class="zhiri-name">${esc(hut.name || NAMELESS)}</span>`,
    wx: esc(wx),
    city: esc(shortCity(hut.weather?.city) || '这边'),
    fridge: esc(fridgeSummary()),
    fridgePhrase: esc(fridgePhrase()),
    days: String(dayNumber(hut.roomStart || Date.now())),
  };
  const known = wx ? template : template.replace('{wx}。', '');
  return esc(known).replace(/\{(\w+)\}/g, (all, name: string) => words[name] ?? all);
}

export function fridgeSummary(): string {
  return namesOf(ensure().fridge);
}

export function fridgePhrase(): string {
  const foods = fridgeSummary();
  return foods ? `有${foods}` : '什么都没有';
}

/** How the last sentence began and ended that older versions added to every page. */
const TAILS = [
  ['今天是小屋的第', '热一杯牛奶。'],
  ['冰箱里还剩', '明天还记得。'],
  ['今天你在社区写：', '先好好吃饭。'],
  ['窗外是', '记得加一件衣服。'],
  ['今天把', '下次我多买一点。'],
  ['刚刚又把新歌听了一遍', '再问你好不好听。'],
] as const;

function stripLegacyDiaryTail(body: string): string {
  const whole = body.trimEnd();
  const at = whole.lastIndexOf('\n\n');
  const last = whole.slice(at + 2);
  const isTail = TAILS.some(([start, end]) => last.startsWith(start) && last.endsWith(end));
  return at >= 0 && isTail && !last.includes('\n') ? body.slice(0, at) : body;
}

const NAME = /<span class="zhiri-name">([^<]*)<\/span>/;

/** A stored line for the page. It may come from another phone: only names keep their mark. */
export function lineHTML(line: string): Markup {
  const parts = line.split(NAME).map(unescaped);
  return html`${parts.map((part, i) => (i % 2 ? html`<span class="zhiri-name">${part}</span>` : part))}`;
}

/** The stored markup as one line of text. */
export function plain(body: string): string {
  return unescaped(body.replace(/<[^>]*>/g, ''))
    .replace(/\s+/g, ' ')
    .trim();
}

function unescaped(text: string): string {
  return text
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&quot;', '"')
    .replaceAll('&#39;', "'")
    .replaceAll('&amp;', '&');
}
