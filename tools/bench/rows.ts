import type { Desk } from './desk';
import type { Inside, Job } from './phone';

/** One line of the table. */
export interface Row {
  readonly job: string;
  /** "×": as many times what the bare browser needs; "taps": as a tap that leads nowhere. */
  readonly unit: '×' | 'taps' | 'ms' | 'kB' | 'writes' | 'frames/s';
  /** What is still good. */
  readonly most: number;
  /** 3 when not given. */
  readonly rounds?: 1;
  measure(rate: number): Promise<number>;
}

export async function ratio(app: Promise<number>, bare: () => Promise<number>): Promise<number> {
  const cost = await app;
  return cost / (await bare());
}

/** What the bare browser needs to show the same page as the app does now. */
export async function costOfSamePage({ app, bare }: Desk): Promise<number> {
  await bare.run(holdMarkup, await app.run(({ stage }) => stage.innerHTML));
  return bare.cost(showMarkup);
}

export const holdMarkup: Job<string> = ({ stage }, markup) => {
  stage.title = markup;
};

export const showMarkup = ({ stage }: Inside): void => {
  stage.innerHTML = stage.title;
};
