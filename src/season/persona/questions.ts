import type { Letter } from './score';
import texts from './texts.json';

export interface Question {
  q: string;
  a: Choice;
  b: Choice;
}

interface Choice {
  t: string;
  /** The letter that it counts for. */
  v: Letter;
}

export type Mode = 'short' | 'long';

const QS = texts.short as readonly Question[];

/** The long test goes on where the short one ends. */
export const QUESTIONS: Readonly<Record<Mode, readonly Question[]>> = {
  short: QS,
  long: [...QS, ...(texts.long as readonly Question[])],
};

export type TypeTexts = (typeof texts.types)['INFP'];

const TYPES = new Map<string, TypeTexts>(Object.entries(texts.types));

/** What is said of a type; of one that nobody knows, what is said of INFP. */
export function textsOf(type: string): TypeTexts {
  return TYPES.get(type) ?? texts.types.INFP;
}

export function nameOf(type: string): string {
  return TYPES.get(type)?.name ?? '';
}
