import { act } from '../../core/markup/act';
import { html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { sameAccount } from '../../core/server/connection';
import { belongings } from '../state/belongings';
import { renderQuietly } from './render';

/** Something that a page shows and the server holds: coming, here, or failed. */
export interface Source<T> {
  readonly name: string;
  readonly state: 'unasked' | 'coming' | 'here' | 'failed';
  /** What came last. It stays while it is fetched anew, and when that fails. */
  readonly value: T | null;
  /** Why it failed, in words for members. */
  readonly trouble: string;
  /** Asks again; the answer to the last question counts. Never rejects. */
  load(): Promise<void>;
  /** For what the member changes before the server's next word. */
  put(value: T): void;
}

interface SourceOptions<T> {
  /** Known to the button that loads it again, so no two have the same. */
  name: string;
  fetch(): Promise<T>;
  /** Brings the screen in line; the page when not given. */
  paint?(): void;
}

/** What the button of a list that did not come asks for, by the name in its argument. */
const loaders = new Map<string, () => unknown>();

export function addLoader(name: string, load: () => unknown): void {
  loaders.set(name, load);
}

/**
 *   const board = source({ name: 'season-board', fetch: async () => readBoard(await API.req(…)) });
 *
 * It belongs to the account: the next one begins without.
 */
export function source<T>({ name, fetch, paint = renderQuietly }: SourceOptions<T>): Source<T> {
  let state: Source<T>['state'] = 'unasked';
  let value: T | null = null;
  let trouble = '';
  let asked = 0;

  const made: Source<T> = {
    name,
    get state() {
      return state;
    },
    get value() {
      return value;
    },
    get trouble() {
      return trouble;
    },
    async load() {
      const question = ++asked;
      const isMine = sameAccount();
      state = 'coming';
      paint();
      let outcome: { value: T } | { error: unknown };
      try {
        outcome = { value: await fetch() };
      } catch (error) {
        outcome = { error };
      }
      if (question !== asked || !isMine()) return;
      if ('value' in outcome) {
        ({ value } = outcome);
        state = 'here';
      } else {
        trouble = outcome.error instanceof Error ? outcome.error.message : '';
        state = 'failed';
      }
      paint();
    },
    put(next) {
      value = next;
      state = 'here';
    },
  };
  addLoader(name, made.load);
  belongings.push(() => {
    asked++;
    value = null;
    state = 'unasked';
  });
  return made;
}

export function loadAgain(name: string | null): void {
  loaders.get(name ?? '')?.();
}

/** What did not come, in a sentence, and the way on. */
export function failedHTML(name: string, words: string): Markup {
  return html`
    <div class="empty" role="alert">
      ${icon('refresh')}${words || '没有加载出来'}<small>请检查网络后再试一次</small>
      <button type="button" class="btn"${act('load-again', name)}>重新加载</button>
    </div>`;
}
