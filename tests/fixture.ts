import { expect } from '@playwright/test';
import type { Faults } from '../standin/faults';
import { type Standin, startStandin } from '../standin/server';
import { testSite } from '../tools/setup.js';
import { signedIn } from './members';
import { test as base } from './modules';
import { openPhone, type Phone, type PhoneOptions } from './phone';

interface Fixtures {
  /** This test's own community. */
  server: Standin;
  faults: Faults;
  /**
   * A phone on which the member with this name is signed in. Two members are two phones:
   *
   *   const linxi = await member('林汐');
   *   await linxi.goTo('社区');
   */
  member(name: string, options?: PhoneOptions): Promise<Phone>;
  /** A phone on which nobody has signed in yet. */
  visitor(options?: PhoneOptions): Promise<Phone>;
}

// Built on the tests of single modules, so that both share one browser a worker.
export const test = base.extend<Fixtures>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads the names in this pattern
  server: async ({}, use) => {
    const server = await startStandin({ site: testSite, strict: true });
    await use(server);
    await server.close();
  },

  faults: ({ server }, use) => use(server.faults),

  visitor: async ({ browser, server }, use) => {
    const phones: Phone[] = [];
    await use(async (options = {}) => {
      const phone = await openPhone(browser, server.address, options);
      phones.push(phone);
      return phone;
    });
    const troubles = await Promise.all(phones.map((phone) => phone.troubles()));
    await Promise.all(phones.map((phone) => phone.page.context().close()));
    expect(troubles.flat(), 'errors on the page').toEqual([]);
  },

  member: async ({ visitor, server }, use) => {
    await use((name, options = {}) =>
      visitor({ ...options, storage: { ...signedIn(server, name), ...options.storage } }),
    );
  },
});

export { expect };
