/*
 * Checks that an account answer overtaken by a change is asked for again, and that neither failed
 * nor unrelated requests hold it up.
 */
import { expect, test } from 'vitest';
import { askAfterChanges, noteChange } from './account-changes';

test.each(['/api/checkin', '/api/follow', '/api/block', '/api/follow-notices/dismiss'])(
  'an account that was asked for before %s is asked for again after it',
  async (path) => {
    const said: string[] = [];
    const ask = async () => {
      said.push('asked');
      // Returns before noting another change, or the loop would go round again.
      if (said.length > 1) return 'new';
      noteChange(
        path,
        Promise.resolve().then(() => said.push('changed')),
      );
      return 'old';
    };
    expect(await askAfterChanges(ask)).toBe('new');
    expect(said).toEqual(['asked', 'changed', 'asked']);

    noteChange('/api/profile', Promise.reject(new Error('refused')));
    expect(await askAfterChanges(async () => 'still there')).toBe('still there');
    // It never settles, but its path is none of those that are waited for.
    noteChange('/api/chats', new Promise(() => {}));
    expect(await askAfterChanges(async () => 'not held up')).toBe('not held up');
  },
);
