/** The four axes; a tie goes to the left letter. */
export const AXES = [
  ['E', 'I'],
  ['S', 'N'],
  ['T', 'F'],
  ['J', 'P'],
] as const;

export type Letter = (typeof AXES)[number][number];
/** How many answers counted for each letter. */
export type Count = Readonly<Record<Letter, number>>;

export interface Result {
  /** Such as "INFP". */
  type: string;
  count: Count;
}

export const NO_ANSWERS: Count = { E: 0, I: 0, S: 0, N: 0, T: 0, F: 0, J: 0, P: 0 };

export function calc(answers: readonly (Letter | undefined)[]): Result {
  const count = { ...NO_ANSWERS };
  for (const letter of answers) if (letter) count[letter]++;
  const type = AXES.map(([left, right]) => (count[left] >= count[right] ? left : right)).join('');
  return { type, count };
}

export interface Bar {
  left: Letter;
  right: Letter;
  isLeft: boolean;
  /** Whole percent of the axis that the winning letter takes. */
  share: number;
}

export function axisBars(count: Count): Bar[] {
  return AXES.map(([left, right]) => {
    const isLeft = count[left] >= count[right];
    const won = isLeft ? count[left] : count[right];
    const share = Math.round((won / Math.max(1, count[left] + count[right])) * 100);
    return { left, right, isLeft, share };
  });
}
