/*
 * Reads from inside the page what the app holds at this moment, in storage, in its state and on
 * the screen. One function names the places where given words occur, the other lists the values
 * under their places; neither changes anything.
 */
import type { Page } from '@playwright/test';

/** Every place of the phone where the words can be found. */
export function traces(page: Page, words: string): Promise<string[]> {
  return page.evaluate((secret) => {
    const { G } = globalThis as unknown as { G: { ui: object; Store: { data: object } } };
    // Typed text is a property of the field and missing from outerHTML, so it is gathered
    // separately.
    const fields = [...document.querySelectorAll('input, textarea')] as HTMLInputElement[];
    const places = {
      storage: JSON.stringify({ ...localStorage, ...sessionStorage }),
      'screen state': JSON.stringify(G.ui),
      document: JSON.stringify(G.Store.data),
      page: document.documentElement.outerHTML,
      fields: fields.map((field) => field.value).join('\n'),
      address: `${location.href} ${JSON.stringify(history.state)}`,
    };
    // The words should contain no quotes, backslashes or line breaks, since JSON escapes these and
    // the search is literal.
    return Object.entries(places).flatMap(([name, held]) => (held.includes(secret) ? [name] : []));
  }, words);
}

/** What the phone has stored and the page holds, by its place: "qnl.tk", "settings notify", "screen tab". */
export function held(page: Page): Promise<Record<string, string>> {
  return page.evaluate(() => {
    type Fields = Record<string, unknown>;
    interface Inside {
      G: { ui: Fields; Store: { data: { me: Fields; settings: Fields } } };
    }
    const { ui, Store } = (globalThis as unknown as Inside).G;
    const { me, settings, ...others } = Store.data;
    const hidden = [...document.querySelectorAll('.layer[hidden]')];
    const found: Record<string, string> = Object.fromEntries(Object.entries(localStorage));
    // Left out as one block, because its parts are listed singly below, from memory.
    delete found['qnl.v2'];
    found['screen behind'] = hidden.map(({ textContent }) => textContent).join('');
    for (const [place, fields] of Object.entries({ me, settings, document: others, screen: ui })) {
      for (const [name, value] of Object.entries(fields)) {
        const words = JSON.stringify(value);
        // JSON.stringify gives undefined for undefined and for functions; such fields are skipped.
        if (words) found[`${place} ${name}`] = words;
      }
    }
    return found;
  });
}
