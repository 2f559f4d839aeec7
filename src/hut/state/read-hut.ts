import { idMap } from '../../core/base/id-map';
import { flag, isRecord, listOf, number, record, text, texts } from '../../core/base/read';
import {
  countField,
  type FieldReaders,
  fill,
  fillStored,
  flagField,
  listField,
  mapField,
  numberField,
  textField,
  time,
  timeField,
} from '../../core/readers/read-fields';
import { MEALS, type MealKey } from '../kitchen/foods';
import type { Bin } from '../kitchen/inventory';
import {
  type Agreed,
  type CoinTasks,
  type DayWeather,
  type DiarySnapshot,
  type HutMessage,
  type HutNotice,
  type HutSettings,
  type HutState,
  type Meal,
  type MealPlan,
  type Meals,
  newHut,
  newTasks,
  PANES,
  type PastDay,
  type Weather,
} from './record';

/** Slots of the music under the names that they had at first. */
const OLD_MUSIC: Readonly<Record<string, string>> = idMap({
  dawn: 'morning',
  day: 'noon',
  late: 'night',
});

const SETTINGS: FieldReaders<HutSettings> = {
  sfx: flagField,
  bgm: flagField,
  music: (value) => {
    const slot = textField(value);
    return slot === undefined ? undefined : (OLD_MUSIC[slot] ?? slot);
  },
};

const TASKS: FieldReaders<CoinTasks> = {
  day: textField,
  likes: flagField,
  feedDone: flagField,
  feedClaimed: flagField,
  checkMilestone: countField,
  claimedExtra: mapField((value) => flag(value) || null),
  chatCount: countField,
  shopDone: flagField,
  mailDone: flagField,
  diaryDone: flagField,
  claims: mapField((value) => number(value) || null),
};

const WEATHER: FieldReaders<Weather> = {
  text: (value) => textField(value) || undefined,
  temp: numberField,
  city: textField,
  code: numberField,
  province: textField,
  district: textField,
  isDay: (value) => value,
  updated: timeField,
  lat: numberField,
  lon: numberField,
};

const bins = listField(readBin);
const changes = listField(readChange);
const numbers = mapField((value) => number(value));
const letters = mapField((value) => text(value) || null);

export const HUT: FieldReaders<HutState> = {
  name: textField,
  named: flagField,
  roomStart: timeField,
  seed: numberField,
  read: mapField(time),
  last: numberField,
  pane: (value) => PANES.find((pane) => pane === value) ?? 'room',
  idx: countField,
  guided: flagField,
  coins: readCoins,
  cart: bins,
  bag: bins,
  fridge: bins,
  meals: readMeals,
  mealsDay: textField,
  lastMeal: textField,
  mealHistory: mapField(readPastDay),
  coinTasks: readTasks,
  mailRead: mapField((value) => (value ? true : null)),
  mailBodies: letters,
  mailNotices: listField(readNotice),
  mailOpen: textField,
  chatRulesSkip: flagField,
  mealPlan: readPlan,
  hungerDay: textField,
  hungerChatDay: textField,
  noteText: textField,
  noteDay: textField,
  settings: (value) =>
    isRecord(value) ? fill({ ...newHut().settings }, value, SETTINGS) : undefined,
  diarySnap: mapField(readSnapshot),
  confirmBuy: textField,
  phoneTab: textField,
  lastEvent: textField,
  fridgeManual: flagField,
  fridgeRule: textField,
  weather: (value) => (isRecord(value) ? readWeather(value) : null),
  weatherAt: timeField,
  weatherAsked: flagField,
  // A request does not outlive the app that made it.
  weatherLoading: () => false,
  weatherError: (value) =>
    value === 'denied' || value === 'failed' || value === 'noapi' ? value : '',
  weatherLog: mapField(readDayWeather),
  locationMode: (value) => (value === 'precise' ? value : 'coarse'),
  chatSearch: (value) => (typeof value === 'boolean' ? value : true),
  chatMsgs: listField(readHutMessage),
  worstHour: timeField,
  chatDraft: textField,
  chatImg: textField,
  prevName: textField,
  bondClaimed: listField((value) => (typeof value === 'number' ? value : null)),
  agreed: readAgreed,
  // Earlier versions kept the last message alone.
  sent: (value) => listOf([value].flat(), (one) => readAgreed(one) ?? null),
  phone: textField,
  heard: numbers,
};

export function readHut(value: unknown): HutState {
  return fillStored(newHut(), record(value), HUT);
}

/** Of the record's first format only this is taken over. */
export function readFirstHut(value: unknown): HutState {
  const { name, named, roomStart, seed, settings, guided } = HUT;
  return fill(newHut(), record(value), { name, named, roomStart, seed, settings, guided });
}

/** The settings that the server names, and no others. */
export function readGivenSettings(value: unknown): Partial<HutSettings> {
  return fill<Partial<HutSettings>>({}, record(value), SETTINGS);
}

/** No coins known is not the same as no coins left. */
function readCoins(value: unknown): number | undefined {
  return typeof value === 'boolean' ? undefined : countField(value);
}

function readBin(value: unknown): Bin | null {
  const bin = readChange(value);
  return bin && { ...bin, n: Math.max(0, bin.n) };
}

/** What two phones have agreed on may be less than nothing. */
function readChange(value: unknown): Bin | null {
  const { id, n } = record(value);
  return text(id) ? { id: text(id), n: Math.floor(number(n)) } : null;
}

function readMeal(value: unknown, key: MealKey): Meal | null {
  const meal = MEALS.find((one) => one.key === key);
  if (!meal || !isRecord(value)) return null;
  return {
    meal,
    e: text(value.e),
    name: text(value.name),
    line: text(value.line),
    ts: time(value.ts),
    ...(flag(value.missed) && { missed: true }),
    ...(flag(value.late) && { late: true }),
    ...(flag(value.offMeal) && { offMeal: true }),
  };
}

function readMeals(value: unknown): Meals {
  const given = record(value);
  const meals: Meals = {};
  for (const { key } of MEALS) {
    const meal = readMeal(given[key], key);
    if (meal) meals[key] = meal;
  }
  return meals;
}

function readPastDay(value: unknown): PastDay | null {
  if (!isRecord(value)) return null;
  return { meals: readMeals(value.meals), lastMeal: text(value.lastMeal), ts: time(value.ts) };
}

function readPlan(value: unknown): MealPlan | null {
  if (!isRecord(value)) return null;
  const { day, breakfast, lunch, dinner, from } = value;
  return {
    day: text(day),
    breakfast: number(breakfast),
    lunch: number(lunch),
    dinner: number(dinner),
    ...(from !== undefined && { from: number(from) }),
  };
}

function readTasks(value: unknown): CoinTasks | undefined {
  if (!isRecord(value)) return undefined;
  const tasks = fill(newTasks(), value, TASKS);
  // Its name of the time when putting food away and being paid for it were one.
  if (flag(value.feed)) tasks.feedDone = true;
  return tasks;
}

function readNotice(value: unknown): HutNotice | null {
  if (!isRecord(value)) return null;
  const { id, title, body, ts, read } = value;
  return {
    id: text(id),
    title: text(title),
    body: text(body),
    ts: time(ts),
    read: flag(read),
  };
}

function readSnapshot(value: unknown): DiarySnapshot | null {
  if (!isRecord(value) || !text(value.body)) return null;
  const { ts, title, wx, body, savedAt } = value;
  return {
    ts: time(ts),
    title: text(title),
    wx: text(wx),
    body: text(body),
    savedAt: time(savedAt),
  };
}

export function readWeather(value: unknown): Weather {
  const blank = { text: '晴', city: '', province: '', district: '', updated: 0, lat: 0, lon: 0 };
  return fill<Weather>(blank, record(value), WEATHER);
}

function readDayWeather(value: unknown): DayWeather | null {
  if (!isRecord(value)) return null;
  const { text, temp, city, code } = WEATHER;
  return fill<DayWeather>({ text: '', city: '' }, value, { text, temp, city, code });
}

/** A message as this phone keeps it, or as the server tells of it. */
export function readHutMessage(value: unknown): HutMessage | null {
  if (!isRecord(value)) return null;
  const parts = texts(value.parts);
  const image = text(value.image);
  return {
    r: value.r === 'a' ? 'a' : 'u',
    text: text(value.text),
    ts: time(value.ts),
    ...(parts.length > 0 && { parts }),
    ...(image && { image }),
    ...(flag(value.proactive) && { proactive: true }),
    ...(flag(value.local) && { local: true }),
  };
}

function readAgreed(value: unknown): Agreed | undefined {
  if (!isRecord(value)) return undefined;
  return {
    marks: mapField((mark) => number(mark))(value.marks) ?? {},
    ...(typeof value.whole === 'number' && { whole: value.whole }),
    coins: number(value.coins),
    cart: changes(value.cart) ?? [],
    bag: changes(value.bag) ?? [],
    fridge: changes(value.fridge) ?? [],
    ...(Array.isArray(value.claims) && { claims: texts(value.claims) }),
    ...(isRecord(value.heard) && { heard: numbers(value.heard) ?? {} }),
  };
}
