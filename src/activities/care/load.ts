import { type Fields, listOf, record } from '../../core/base/read';
import { byId } from '../../core/markup/dom';
import { todayKey } from './days';
import { paint, scrollToCard } from './layer';
import { loadLetters, noLetters } from './letters/load';
import { recordFor } from './mood/diary';
import { type DayRecord, readCourse, readDay, readQuote } from './mood/record';
import { flushPending, isClearingDue, pendingMoods, repeatClearing, sameMoods } from './mood/sync';
import { apiGet } from './server';
import { blankMood, type Kind, state } from './state';
import { readWhisper } from './treehole/record';
import { forgetNotesBefore, noteOf, setWords, wordsIn } from './written';

const SECTIONS: Partial<Record<Kind, string>> = {
  breathe: 'mdBreathe',
  treehole: 'mdTreehole',
  letter: 'mdLetters',
};

export function scrollToKind(): void {
  scrollToCard(byId(SECTIONS[state.kind] ?? ''));
}

/** Counts the questions: only the answer to the last one is taken over. */
let asked = 0;

/**
 * One request brings quote, moods and treehole. Without it the page shows what needs no server: nobody
 * should wait for breathing, or for a number to call.
 */
export async function loadHome(): Promise<void> {
  const question = ++asked;
  const date = todayKey();
  if (state.moodDate !== date) beginDay(date);
  if (isClearingDue()) void settleClearing();
  const reply = await askHome();
  if (question !== asked) return;
  const isFirst = !state.isLoaded;
  if (reply) {
    applyHome(reply, date);
  } else if (isFirst) {
    state.treeholeError = true;
    noLetters();
  }
  state.isLoaded = true;
  paint();
  // Whoever is reading already, or on another page of the zone by now, stays where they are.
  if (isFirst && state.route === 'home') scrollToKind();
  if (!reply) return;
  void flushPending(todayOf(reply));
  void loadLetters();
}

async function askHome(): Promise<Fields | null> {
  const isNewest = sameMoods();
  const reply = await apiGet('/api/mental/home').catch(() => null);
  // What was recorded or deleted since then is newer.
  return reply && !isNewest() ? { ...reply, mood: null } : reply;
}

function todayOf(reply: Fields): DayRecord {
  return readDay(record(reply.mood).today);
}

/** What the server refuses to delete is shown again. */
async function settleClearing(): Promise<void> {
  if ((await repeatClearing()) === 'refused') await loadHome();
}

/**
 * What a dead network has kept back: at midnight a waiting mood would be lost. The rest of the page stays as it is
 * under whoever reads or writes there.
 */
export async function sendWaiting(): Promise<void> {
  const clearing = await repeatClearing();
  const isWanted = clearing === 'refused' || pendingMoods.read().length > 0;
  if (clearing === 'lost' || !isWanted) return;
  const date = todayKey();
  const reply = await askHome();
  if (!reply) return;
  if (state.moodDate === date) applyMoods(reply, date);
  paint();
  await flushPending(todayOf(reply));
}

/** Only the newest are kept: nobody reads further in a night. */
const MOST_WHISPERS = 200;

/** Of the day on which it was asked for. */
function applyHome(reply: Fields, date: string): void {
  state.quote = readQuote(reply.quote) ?? state.quote;
  state.selDate = date;
  applyMoods(reply, date);
  if (Array.isArray(reply.treehole)) {
    state.treehole = listOf(reply.treehole, readWhisper, MOST_WHISPERS);
    state.treeholeError = false;
  }
}

function applyMoods(reply: Fields, date: string): void {
  if (!reply.mood) return;
  const mood = record(reply.mood);
  Object.assign(state.mood, { today: { ...todayOf(reply), date } }, readCourse(mood));
}

/** Whether a new day has begun since the moods were loaded: they are asked for anew then. */
export function checkDrift(): boolean {
  if (!state.moodDate || state.moodDate === todayKey()) return false;
  void loadHome();
  return true;
}

function beginDay(date: string): void {
  const before = state.moodDate;
  const written = wordsIn(noteOf(before));
  // Midnight takes no words from whoever is writing. Another evening begins with an empty field.
  if (state.isLoaded && written && written.trim() !== recordFor(before)?.note) {
    setWords(noteOf(date), written);
  }
  forgetNotesBefore(date);
  const mood = blankMood(date);
  Object.assign(state, { moodDate: date, selDate: date, selectedMood: 0, mood });
}
