import { dayKey, HOUR, isWithin } from '../../core/base/time';
import type { DayWeather, HutState, Weather } from '../state/record';
import { ensure } from '../state/state';
import { saveSoon } from '../state/sync';
import { drawn, hutSeed } from './days';

/** By month, what the weather is likely to be when nobody has asked. */
const SCENE_SEASON: readonly (readonly string[])[] = [
  ['晴冷', '多云', '阴', '小雪'],
  ['晴冷', '多云', '阴', '小雪'],
  ['晴冷', '多云', '阴', '雨夹雪'],
  ['晴', '多云', '小雨', '阴'],
  ['晴', '多云', '小雨', '阴'],
  ['晴', '多云', '小雨', '阴'],
  ['晴热', '多云', '雷阵雨', '阴'],
  ['晴热', '多云', '雷阵雨', '阴'],
  ['晴热', '多云', '雷阵雨', '阴'],
  ['晴', '多云', '小雨', '阴'],
  ['晴', '多云', '阴', '小雨'],
  ['晴冷', '多云', '阴', '小雨'],
];

function seasonWeather(hut: HutState, at: number): string {
  const guesses = SCENE_SEASON[new Date(at).getMonth()] ?? [];
  return drawn(`${dayKey(at)}wx${hutSeed(hut)}`, guesses) ?? '晴';
}

const LASTS = 12 * HOUR;

/** The sky as somebody has seen it last. What it was like on another day says nothing: it would snow in July. */
export function skyNow({ weather, weatherAt }: HutState): Weather | null {
  return isWithin(LASTS, weatherAt) ? weather : null;
}

/** The weather of a day. Once her diary or a talk has named it, it stays what it was. */
export function weatherFor(at: number): DayWeather {
  const hut = ensure();
  const day = dayKey(at);
  const known = hut.weatherLog[day];
  if (known) return known;
  const sky = skyNow(hut);
  if (day === dayKey() && sky) {
    if (!isSeenToday(hut)) return sky;
    const frozen = freezeWeather(hut, sky);
    saveSoon();
    return frozen;
  }
  return { text: seasonWeather(hut, at), city: hut.weather?.city ?? '' };
}

/** What was seen yesterday, or a moment before she looks again, is nothing to write down for today. */
const isSeenToday = ({ weather, weatherAt, weatherLoading }: HutState): boolean =>
  weather !== null && !weatherLoading && dayKey(weatherAt) === dayKey();

/** Whether it is known what the sky of today is like. */
export const isSkyKnown = (hut: HutState): boolean =>
  dayKey() in hut.weatherLog || isSeenToday(hut);

/** Whether the sky may be known in a moment. What was seen yesterday is looked at anew. */
export const isLookingOut = ({ weather, weatherAsked, weatherLoading, weatherError }: HutState) =>
  weatherLoading || !weatherAsked || (weather !== null && !weatherError);

const DAYS_KEPT = 120;

/** Writes it down as today's, unless today has one. */
export function freezeWeather(hut: HutState, { text, temp, city, code }: DayWeather): DayWeather {
  const log = hut.weatherLog;
  const today = log[dayKey()] ?? {
    text,
    city,
    ...(temp !== undefined && { temp }),
    ...(code !== undefined && { code }),
  };
  log[dayKey()] = today;
  for (const old of Object.keys(log).slice(0, -DAYS_KEPT)) delete log[old];
  return today;
}

export type Sky = 'rain' | 'snow' | 'fog' | 'overcast' | 'cloudy' | 'sunny';

/** From the international weather code; the words decide where that says nothing. */
export function wxClass({ code = 0, text }: Partial<DayWeather>): Sky {
  if (code >= 80 && code <= 82) return 'rain';
  if (code >= 71 && code <= 86) return 'snow';
  if ((code >= 51 && code <= 67) || code >= 95) return 'rain';
  if (code === 45 || code === 48) return 'fog';
  if (code === 3) return 'overcast';
  if (code === 1 || code === 2) return 'cloudy';
  const words = text ?? '';
  if (words.includes('雪')) return 'snow';
  if (/[雨雷]/.test(words)) return 'rain';
  if (/[阴雾]/.test(words)) return 'overcast';
  return words.includes('多云') ? 'cloudy' : 'sunny';
}

export function shortCity(city = ''): string {
  return city.replace(/市$/, '').replace(/地区$/, '');
}

/** 12°, with a blank before it; nothing when nobody knows. */
export function degrees(temp: number | undefined): string {
  return temp === undefined ? '' : ` ${Math.round(temp)}°`;
}

/** 杭州 · 晴 12° */
export function weatherLine({ city, text, temp }: DayWeather): string {
  return `${shortCity(city) || '本地'} · ${text}${degrees(temp)}`;
}

export function weatherText(): string {
  const hut = ensure();
  if (hut.weatherLoading) return '定位中';
  if (hut.weatherError === 'denied') return '开启定位';
  const sky = skyNow(hut);
  return sky ? weatherLine(sky) : '看天气';
}
