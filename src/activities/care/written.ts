import { forgetPlaces } from '../../shell/words/words';

// What is being written here lies with all other words, by the place that its field names in `data-words`.
export { dropWords, forgetSent, setWords, wordsIn } from '../../shell/words/words';

/** The note to the mood of a day. */
export function noteOf(date: string): string {
  return `mood ${date}`;
}

/** A day that is over takes no note any more. */
export function forgetNotesBefore(date: string): void {
  forgetPlaces((place) => place.startsWith(noteOf('')) && place !== noteOf(date));
}
