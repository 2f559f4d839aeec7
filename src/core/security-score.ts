/** The bands of the security score, by the score from which each begins. */
const LEVELS: readonly [from: number, label: string][] = [
  [90, '优秀'],
  [75, '良好'],
  [50, '受限'],
];

/** What a score is called while the server gives it no name of its own. */
export function secScoreLevel(score: number): string {
  return LEVELS.find(([from]) => score >= from)?.[1] ?? '高风险';
}
