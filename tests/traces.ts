import type { Page } from '@playwright/test';

/** Every place of the phone where the words can be found. */
export function traces(page: Page, words: string): Promise<string[]> {
  return page.evaluate((secret) => {
    const { G } = globalThis as unknown as { G: { ui: object; Store: { data: object } } };
    const fields = [...document.querySelectorAll('input, textarea')] as HTMLInputElement[];
    const places = {
      storage: JSON.stringify({ ...localStorage, ...sessionStorage }),
      'screen state': JSON.stringify(G.ui),
      document: JSON.stringify(G.Store.data),
      page: document.documentElement.outerHTML,
      fields: fields.map((field) => field.value).join('\n'),
      address: `${location.href} ${JSON.stringify(history.state)}`,
    };
    return Object.entries(places).flatMap(([name, held]) => (held.includes(secret) ? [name] : []));
  }, words);
}
