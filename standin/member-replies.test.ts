import { expect, test } from 'vitest';
import { blankMe } from '../src/core/base/blank';
import { readAccount } from '../src/core/readers/read-account';
import { accountAfter } from '../src/shell/sync/account-fields';
import { accountOf } from './member-replies';
import { seedWorld } from './seed/index';
import { createStreams } from './streams';
import { emptyWorld } from './world';

test('the app takes over all that the server says of an account', () => {
  const world = emptyWorld(createStreams());
  seedWorld(world);
  for (const member of world.members.values()) {
    const sent = readAccount(accountOf(world, member)) ?? {};
    // These have keepers of their own, and only others read the note.
    const { friends, following, followers, minorMode, minorForced, blocked, note, ...said } = sent;
    expect(accountAfter('full', sent, blankMe())).toMatchObject({
      ...said,
      vType: said.vType || 'blue',
    });
  }
});
