import { isSecondTap } from '../../shell/frame/second-tap';
import { belongings } from '../../shell/state/belongings';

/** What cannot be undone takes two taps within this time. */
const WITHIN = 3000;

const first = new Map<string, number>();
belongings.push(forgetTaps);

/** Whether its control asks for the second tap. */
export function isAsking(name: string): boolean {
  return first.has(name);
}

/** Whether this tap is the second one. Whoever taps everything twice has not read the question yet. */
export function isConfirmed(name: string): boolean {
  const before = first.get(name);
  if (before !== undefined && isSecondTap()) return false;
  if (before !== undefined && Date.now() - before < WITHIN) {
    first.delete(name);
    return true;
  }
  first.set(name, Date.now());
  return false;
}

export function forgetTaps(): void {
  first.clear();
}
