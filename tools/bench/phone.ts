import type { Browser, CDPSession } from '@playwright/test';
import type { App } from '../../src/core/base/app';
import { markAsTestBuild } from '../../tests/phone';
import { noteFirstPost } from './first-post';

/** What a job finds inside the page. */
export interface Inside {
  /** The running app, with all that its rooms put there. */
  readonly G: Required<App>;
  readonly stage: HTMLElement;
  readonly document: Document;
  readonly firstPost: Promise<number>;
}

/** Runs in the page, so it may use nothing from outside itself. */
export type Job<Input, Result = unknown> = (page: Inside, input: Input) => Result;

/** A phone on the bench, with the app or with nothing but the browser. */
export interface Phone {
  readonly devtools: CDPSession;
  run<Input, Result>(job: Job<Input, Result>, input?: Input): Promise<Awaited<Result>>;
  /**
   * Milliseconds for which the page's thread works until the job is done and drawn. Neither waiting
   * counts nor what else the machine does.
   */
  cost<Input>(job: Job<Input>, input?: Input): Promise<number>;
  /** Makes the processor so many times slower. */
  slowDown(rate: number): Promise<unknown>;
  close(): Promise<void>;
}

export async function openPhone(
  browser: Browser,
  address: string,
  storage: Record<string, string>,
  rate = 1,
): Promise<Phone> {
  const localStorage = Object.entries(storage).map(([name, value]) => ({ name, value }));
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    storageState: { cookies: [], origins: [{ origin: new URL(address).origin, localStorage }] },
  });
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  const slowDown = (times: number) =>
    devtools.send('Emulation.setCPUThrottlingRate', { rate: times });
  await slowDown(rate);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  await page.addInitScript(markAsTestBuild);
  await page.addInitScript(noteFirstPost);
  await page.goto(address);
  // Now and then a page opens before the browser has its storage, and would wait for a sign-in.
  while (!(await page.evaluate(hasAll, storage))) {
    await page.evaluate((missing) => Object.assign(localStorage, missing), storage);
    await page.reload();
  }

  const evaluate = (around: (job: () => unknown) => unknown, job: Job<never>, input: unknown) =>
    page.evaluate(`(${around})(() => (${job})(window, ${JSON.stringify(input)}))`);
  return {
    devtools,
    slowDown,
    run: <Result>(job: Job<never, Result>, input: unknown) =>
      evaluate((inner) => inner(), job, input) as Promise<Awaited<Result>>,
    async cost(job, input) {
      await evaluate(untilDrawn, () => {}, null);
      const before = await metric(devtools, 'ThreadTime');
      await evaluate(untilDrawn, job, input);
      return 1000 * ((await metric(devtools, 'ThreadTime')) - before);
    },
    close: () => context.close(),
  };
}

export async function metric(
  devtools: CDPSession,
  wanted: 'ThreadTime' | 'Nodes' | 'JSHeapUsedSize',
): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === wanted)?.value ?? Number.NaN;
}

/** Runs in the page. */
function hasAll(storage: Record<string, string>): boolean {
  return Object.keys(storage).every((name) => name in localStorage);
}

/** Runs in the page. */
async function untilDrawn(job: () => unknown): Promise<void> {
  await job();
  await new Promise(requestAnimationFrame);
  // What is sent within a frame arrives when the frame is done.
  const { port1, port2 } = new MessageChannel();
  port2.postMessage(null);
  await new Promise((arrive) => {
    port1.onmessage = arrive;
  });
}
