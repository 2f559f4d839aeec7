import { chatRows } from './chat-rows';
import { dataRows } from './data-rows';
import { setUp } from './desk';
import { feedRows } from './feed-rows';
import { gameRows } from './game-rows';
import type { Row } from './rows';
import { startRows } from './start-rows';

const ROUNDS = 9;
/** This machine, and a phone that is four times slower. */
const RATES = [1, 4] as const;

/** Takes every measurement in turn, round by round, so that whatever else the machine does meets all alike. */
export async function run(browser: string | undefined): Promise<void> {
  const desk = await setUp(browser);
  const rows = [
    ...startRows(desk),
    ...feedRows(desk),
    ...chatRows(desk),
    ...dataRows(desk),
    ...gameRows(),
  ];
  const results = new Map<Row, Map<number, number[]>>();
  for (let round = 0; round < ROUNDS; round++) {
    for (const rate of RATES) {
      await Promise.all([desk.app.slowDown(rate), desk.bare.slowDown(rate)]);
      for (const row of rows) {
        if (round >= (row.rounds ?? ROUNDS)) continue;
        const byRate = results.get(row) ?? new Map();
        results.set(row, byRate.set(rate, [...(byRate.get(rate) ?? []), await row.measure(rate)]));
      }
    }
  }
  console.log(`${'Job'.padEnd(58)}    this machine   4 times slower   still good`);
  for (const [row, byRate] of results) {
    const found = RATES.map((rate) => `${median(byRate.get(rate) ?? []).toFixed(2)} ${row.unit}`);
    const cells = [...found, `${row.most} ${row.unit}`].map((cell) => cell.padStart(13));
    console.log(row.job.padEnd(58), ...cells);
  }
  await desk.clear();
}

function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN;
}
