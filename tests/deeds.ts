import type { Locator, Page } from '@playwright/test';
import { record } from '../src/core/base/read';
import type { Standin } from '../standin/server';
import { expect, test } from './fixture';
import type { Phone } from './phone';

/** In the morning of a day on which every activity is open. */
const IN_SEASON = Date.parse('2026-12-04T10:00:00+08:00');
export const inSeason = {
  before: (page: Page) => page.clock.install({ time: IN_SEASON }),
  storage: { 'qnl.mental.privacyNotice.v1': '1' },
};

const MEMBERS = ['林汐', '阿檀的猫'] as const;
export type Name = (typeof MEMBERS)[number];

/** Something that must count once, however often a member tries. */
export interface Deed {
  path: string;
  /** What must have happened before. */
  prepare?(server: Standin, name: Name): Promise<unknown>;
  open(phone: Phone, server: Standin): Promise<unknown>;
  /** All but the last tap, which is given. */
  begin(phone: Phone): Promise<Locator>;
  /** The last tap opens the phone's own files, and this one is taken. */
  file?: string;
  /** What is said when it has not arrived, if that is not the usual. */
  failed?: string | RegExp;
  /** What is said when only its answer is lost, and the member has to try again: the server knows it then. */
  unheard?: string | RegExp;
  done: string | RegExp;
  /** Whoever returns reads the same without another try. */
  isRecalled?: true;
  /** What whoever returns finds in place of another try. */
  returns?(phone: Phone): Promise<unknown>;
  /** How often it stands on the server's books. */
  count(server: Standin, name: Name): Promise<number> | number;
  /** The phone's own books say the same. */
  agrees?(phone: Phone): Promise<unknown>;
}

export async function ask(server: Standin, name: Name, path: string) {
  return record(await server.as(name).ask('GET', path));
}

/** In the sheet or dialog that is open. The one before it may still be fading. */
export const onTop = ({ page }: Phone, name: string): Locator =>
  page.locator('.sheet.show, .dialog.show').getByRole('button', { name });

/** Numbers and headings of a page may hold the same words. */
const tells = ({ page }: Phone, words: string | RegExp) =>
  expect(
    page
      .locator(
        '.toast, .dialog, .md-whisper, .md-letter, .tv-postcard, .cm-row, .sv-msg, .sv-upload-prog, button:disabled',
      )
      .filter({ hasText: words })
      .last(),
  ).toBeVisible();

/** Three taps, faster than any answer. */
async function tryIt(phone: Phone, { begin, file }: Deed, harm?: () => void): Promise<void> {
  const control = await begin(phone);
  harm?.();
  if (file) await phone.choose(control, file);
  else {
    await control.evaluate((button: HTMLElement) => {
      for (let i = 0; i < 3; i++) button.click();
    });
  }
}

/**
 * On the way the request gets lost, or only its answer, or the phone ends the app meanwhile; and members tap
 * again when nothing happens. What stands on the server's books and what the phone says agree all the same.
 */
export function play(deeds: Readonly<Record<string, Deed>>): void {
  test.beforeEach(({ server }) => {
    const started = Date.now();
    server.world.now = () => IN_SEASON + Date.now() - started;
  });

  for (const [name, deed] of Object.entries(deeds)) {
    const where = { path: deed.path, method: 'POST', times: 1 };

    test(`counts once, and is told as it is: ${name}`, async ({ member, server, faults }) => {
      const [first, other] = MEMBERS;
      for (const one of MEMBERS) await deed.prepare?.(server, one);
      const phone = await member(first, inSeason);
      const before = await deed.count(server, first);
      await deed.open(phone, server);
      await tryIt(phone, deed, () => faults.cut(where));
      await tells(phone, deed.failed ?? '网络连接失败，请检查网络后重试');
      expect(await deed.count(server, first)).toBe(before);

      await tryIt(phone, deed, () => faults.loseReply(where));
      if (deed.unheard) {
        await tells(phone, deed.unheard);
        await tryIt(phone, deed);
      }
      await tells(phone, deed.done);
      await expect.poll(() => deed.count(server, first)).toBe(before + 1);
      await deed.agrees?.(phone);

      // The phone ends the app while the answer is on its way.
      const second = await member(other, inSeason);
      const former = await deed.count(server, other);
      await deed.open(second, server);
      await tryIt(second, deed, () => faults.keepReply(where));
      await expect.poll(() => deed.count(server, other)).toBe(former + 1);
      await second.page.reload();
      await deed.open(second, server);
      if (deed.returns) await deed.returns(second);
      else {
        if (!deed.isRecalled) await tryIt(second, deed);
        await tells(second, deed.done);
      }
      expect(await deed.count(server, other)).toBe(former + 1);
      await deed.agrees?.(second);
    });
  }
}
