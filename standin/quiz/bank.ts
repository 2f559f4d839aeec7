import { ACHIEVEMENTS } from '../../src/core/rules/achievement-catalogue';
import { LEVELS } from '../../src/core/rules/levels';
import { LEVELS as SEASON_LEVELS } from '../../src/season/board/levels';
import anime from './bank/anime.json' with { type: 'json' };
import life from './bank/life.json' with { type: 'json' };
import literature from './bank/literature.json' with { type: 'json' };
import music from './bank/music.json' with { type: 'json' };
import school from './bank/school.json' with { type: 'json' };
import single from './bank/single.json' with { type: 'json' };

/** Easy, medium, hard. */
export type Difficulty = 1 | 2 | 3;

export interface BankQuestion {
  id: string;
  cat: string;
  level: Difficulty;
  q: string;
  right: string;
  exp: string;
  src: string;
  /** Three wrong answers, others each time where there are more. */
  others(): string[];
}

/** Facts of one kind. Each row makes a question, and the rows beside it make the wrong answers. */
interface Table {
  cat: string;
  /** "{0}" stands for the first field of the row. */
  ask: string;
  /** The field that is asked for. */
  answer: number;
  exp: string;
  src: string;
  /** The rows from which on the questions are harder. */
  medium?: number;
  hard?: number;
  rows: readonly (readonly string[])[];
}

/** The app's own numbers and names, as they are now. */
const OWN: readonly Table[] = [
  {
    cat: 'tzg',
    ask: '在岚汐，{0}的等级叫什么？',
    answer: 1,
    exp: '{0}是「{1}」。',
    src: '岚汐等级',
    medium: 2,
    rows: LEVELS.map(({ lv, name }) => [`LV${lv}`, name]),
  },
  {
    cat: 'tzg',
    ask: '澄音值到 {0} 时，称号是？',
    answer: 1,
    exp: '澄音值从 {0} 起是「{1}」。',
    src: '澄音季',
    medium: 0,
    rows: SEASON_LEVELS.map(({ at, name }) => [`${at}`, name]),
  },
  {
    cat: 'tzg',
    ask: '怎样才能得到成就「{0}」？',
    answer: 1,
    exp: '「{0}」：{1}。',
    src: '岚汐成就',
    medium: 2,
    hard: 8,
    rows: ACHIEVEMENTS.filter(({ limited }) => !limited).map(({ name, desc }) => [name, desc]),
  },
];

export const BANK: readonly BankQuestion[] = [
  ...[...literature, ...school, ...life, ...music, ...anime, ...OWN].flatMap(questionsOf),
  ...single.map(singleQuestion),
];

function questionsOf(table: Table): BankQuestion[] {
  const { cat, ask, answer, exp, src, rows, medium = rows.length, hard = rows.length } = table;
  const answers = [...new Set(rows.map((row) => row[answer] ?? ''))];
  return rows.map((row, i) => {
    const fill = (words: string) => words.replace(/\{(\d)\}/g, (_, field) => row[field] ?? '');
    const right = row[answer] ?? '';
    // Answers of the same length look equally right.
    const unlike = (one: string) => Math.abs(one.length - right.length);
    return {
      id: fill(ask),
      cat,
      level: i >= hard ? 3 : i >= medium ? 2 : 1,
      q: fill(ask),
      right,
      exp: fill(exp),
      src: fill(src),
      others: () =>
        shuffled(
          answers
            .filter((one) => one !== right)
            .sort((one, other) => unlike(one) - unlike(other))
            .slice(0, 9),
        ).slice(0, 3),
    };
  });
}

function singleQuestion(row: (string | number)[]): BankQuestion {
  const [cat, level, q, right, one, two, three, exp, src] = row.map(String);
  return {
    id: q ?? '',
    cat: cat ?? '',
    level: Number(level) as Difficulty,
    q: q ?? '',
    right: right ?? '',
    exp: exp ?? '',
    src: src ?? '',
    others: () => [one ?? '', two ?? '', three ?? ''],
  };
}

export function shuffled<T>(things: readonly T[]): T[] {
  return things
    .map((thing) => ({ thing, at: Math.random() }))
    .sort((one, other) => one.at - other.at)
    .map(({ thing }) => thing);
}
