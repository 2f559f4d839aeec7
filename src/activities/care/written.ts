import { idMap } from '../../core/id-map';
import { record, text } from '../../core/read';
import { ownRecord } from '../../shell/own-record';
import { todayKey } from './days';

/**
 * What is being written, by the place that its field names in `data-words`. The phone may end the app, the
 * words stay; at the sign-out they go.
 */
const words = ownRecord<Record<string, string>>({
  key: 'qnl.mental.words',
  read: (stored) =>
    idMap(
      Object.fromEntries(
        Object.entries(record(stored)).flatMap(([place, written]) =>
          isOver(place) ? [] : [[place, text(written)]],
        ),
      ),
    ),
  leaves: true,
});

/** The note to the mood of a day. */
export function noteOf(date: string): string {
  return `mood ${date}`;
}

function isOver(place: string): boolean {
  return place.startsWith('mood ') && place !== noteOf(todayKey());
}

/** Undefined while nobody has written there; empty when everything was taken out again. */
export function wordsIn(place: string): string | undefined {
  return words.get()[place];
}

export function setWords(place: string, written: string): void {
  words.get()[place] = written;
}

export function dropWords(place: string): void {
  delete words.get()[place];
  words.save();
}

/** The phone may end an app that nobody sees. Storing each letter would make slow phones stutter. */
export function storeWordsWhenHidden(): void {
  document.addEventListener('visibilitychange', () => {
    if (document.hidden && Object.keys(words.get()).length) words.save();
  });
}

/** Whoever wrote on while it was being sent keeps those words. */
export function forgetSent(place: string, sent: string): void {
  if (wordsIn(place)?.trim() === sent) dropWords(place);
}
