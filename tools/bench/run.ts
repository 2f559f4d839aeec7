import { chatRows } from './chat-rows';
import { composeRows } from './compose-rows';
import { dataRows } from './data-rows';
import { setUp } from './desk';
import { feedRows } from './feed-rows';
import { gameRows } from './game-rows';
import { profileRows } from './profile-rows';
import { radioRows } from './radio-rows';
import { restRows } from './rest-rows';
import type { Row } from './rows';
import { startRows } from './start-rows';
import { tapRows } from './tap-rows';

const ROUNDS = 3;
/** This machine, and a phone that is four times slower. */
const RATES = [1, 4] as const;
/** Whatever takes longer will never end. */
const PATIENCE = 90_000;

/** Measures the rows in which one of these words stands, or all, and prints each as soon as it is known. */
export async function run(browser: string | undefined, words: readonly string[]): Promise<void> {
  const desk = await within(PATIENCE, setUp(browser));
  const groups = {
    start: startRows(desk),
    feed: feedRows(desk),
    tap: tapRows(desk),
    rest: restRows(desk),
    radio: radioRows(desk),
    chat: chatRows(desk),
    compose: composeRows(desk),
    data: dataRows(desk),
    game: gameRows(desk),
    // Leaves thousands of members behind.
    profile: profileRows(desk),
  };
  const rows = Object.entries(groups).flatMap(([group, some]) =>
    some.filter(
      ({ job }) => !words.length || words.some((word) => `${group} ${job}`.includes(word)),
    ),
  );
  console.log(`${'Job'.padEnd(58)}    this machine   4 times slower   still good`);
  for (const row of rows) {
    process.stdout.write(row.job.padEnd(58));
    for (const rate of RATES) {
      await Promise.all([desk.app.slowDown(rate), desk.bare.slowDown(rate)]);
      process.stdout.write(cell(await measured(row, rate)));
    }
    console.log(cell(`${row.most} ${row.unit}`));
  }
  await desk.clear();
}

async function measured(row: Row, rate: number): Promise<string> {
  const values: number[] = [];
  try {
    for (let round = 0; round < (row.rounds ?? ROUNDS); round++) {
      values.push(await within(PATIENCE, row.measure(rate)));
    }
  } catch (error) {
    return (error as Error).message.split('\n')[0] ?? '';
  }
  return `${median(values).toFixed(2)} ${row.unit}`;
}

function cell(text: string): string {
  return ` ${text.padStart(13)}`;
}

function within<T>(time: number, work: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('no end')), time);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN;
}
