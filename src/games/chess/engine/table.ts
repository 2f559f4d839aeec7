/** What is known of positions that were searched before, in a table of fixed size. */
export const EXACT = 0;
export const AT_MOST = 1;
export const AT_LEAST = 2;

const SLOTS = 1 << 19;

export class Table {
  /** Half of the position's hash finds the slot, the other half proves it. */
  private readonly proof = new Int32Array(SLOTS);
  private readonly scores = new Int32Array(SLOTS);
  /** Depth and kind of bound above the best move's 16 bits; 0 is an empty slot. */
  private readonly facts = new Int32Array(SLOTS);

  clear(): void {
    this.facts.fill(0);
  }

  /** The slot that holds this position, or -1. */
  find(low: number, high: number): number {
    const slot = low & (SLOTS - 1);
    return this.facts[slot] !== 0 && this.proof[slot] === high ? slot : -1;
  }

  move(slot: number): number {
    return this.facts[slot]! & 0xffff;
  }

  depth(slot: number): number {
    return this.facts[slot]! >> 18;
  }

  bound(slot: number): number {
    return (this.facts[slot]! >> 16) & 3;
  }

  score(slot: number): number {
    return this.scores[slot]!;
  }

  store(
    low: number,
    high: number,
    depth: number,
    bound: number,
    score: number,
    move: number,
  ): void {
    const slot = low & (SLOTS - 1);
    // What took long to find out is not given up for a glance.
    if (this.proof[slot] !== high && this.depth(slot) > depth + 2) return;
    this.proof[slot] = high;
    this.scores[slot] = score;
    this.facts[slot] = (depth << 18) | (bound << 16) | move;
  }
}
