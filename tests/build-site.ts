import { buildTestSite } from '../tools/build.js';

/** The browser tests use the site as it is released, built once for all of them. */
export default async function buildOnce(): Promise<void> {
  if (process.env.SITE_BUILT !== '1') await buildTestSite();
}
