/*
 * Checks what a profile shows for different relations between the reader and a member: the buttons
 * and the tip, the limit on messages, closed accounts, achievements, and one's own level and
 * birthday. The tests fill the shared Store and ui and then search the finished markup as text,
 * without a browser page. The state is global, so each test relies on the reset that runs before
 * it.
 */
import { beforeEach, expect, test } from 'vitest';
import { API } from '../core/api';
import { blankChat } from '../core/base/blank';
import { Store } from '../core/document/store';
import type { User } from '../core/records';
import { composeLevel } from '../posts/compose/level';
import { newUi, type Ui, ui } from '../shell/state/ui';
import { noteRelation } from '../shell/sync/relation';
import { achStrip } from './achievement-strip';
import { ownLevel } from './growth/levels/own-level';
import { renderUserProfile } from './member-page';
import { relationHTML } from './relation-part';
import { isClosed } from './standing';

/**
 * One day ahead in milliseconds, 24 × 60 × 60 × 1000, so a mute or block until then is still
 * running during the test.
 */
const TOMORROW = Date.now() + 86_400_000;

// Store and ui are single objects for the whole module. Without emptying the lists, a follow or a
// block from one case would change the buttons of the next.
beforeEach(() => {
  API.mode = 'remote';
  Store.data = null;
  Store.resetAccount();
  Object.assign(Store.get(), { users: {}, following: [], followers: [], friends: [] });
  Store.get().me.uid = 'u1';
  Object.assign(ui, newUi(), { following: [], followers: [], mutual: [] });
});

/**
 * A friend stands in both lists, as somebody followed and as mutual.
 */
const FRIEND = { following: ['u2'], mutual: ['u2'] };
const MORE = 'user-more';

// Each row gives the member's record, the changes to ui, the buttons in their order and the tip;
// an empty tip means that none may be drawn.
test.each<[who: string, User, Partial<Ui>, buttons: string[], tip: string]>([
  ['a stranger', {}, {}, ['do-follow', 'open-chat-direct', MORE], '互相关注后可自由私信'],
  ['a follower', { followsMe: true }, {}, ['do-follow', 'open-chat-direct', MORE], '对方关注了你'],
  [
    'somebody followed',
    {},
    { following: ['u2'] },
    ['unfollow-user', 'open-chat-direct', MORE],
    '等待对方回关',
  ],
  ['a friend', {}, FRIEND, ['open-chat-direct', 'unfollow-user', MORE], '你们已互相关注'],
  ['a muted friend', { muteUntil: TOMORROW }, FRIEND, ['dm-blocked', 'unfollow-user', MORE], ''],
  [
    'a friend whose mute is over',
    { muted: true, muteUntil: Date.now() - 1000 },
    FRIEND,
    ['open-chat-direct', 'unfollow-user', MORE],
    '你们已互相关注',
  ],
  ['a banned member', { banned: true }, {}, ['safety-follow-tip', 'dm-blocked', MORE], ''],
  [
    'one who may not post',
    { postBlockUntil: TOMORROW },
    {},
    ['safety-follow-tip', 'open-chat-direct', MORE],
    '',
  ],
  [
    'the official team, by its number',
    { code: '100001', birthdayToday: true, birthday: { text: '3月9日' } },
    FRIEND,
    ['open-chat-direct'],
    '官方团队账号',
  ],
  [
    'a blocked member on their birthday',
    { birthdayToday: true, birthday: { text: '3月9日' } },
    { mutualOverride: { u2: false } },
    ['unblock-user', 'birthday-greet'],
    '你已拉黑该用户',
  ],
])('what can be done about %s', (who, user, lists, buttons, tip) => {
  Object.assign(ui, lists);
  Store.get().users.u2 = user;
  // The block lives in the reader's own record, which a row cannot set, so the start of the case's
  // name decides. A renamed case would lose its block.
  if (who.startsWith('a blocked')) Store.get().me.blocked = ['u2'];
  const { text } = relationHTML('u2', user);
  const actions = [...text.matchAll(/data-act="([\w-]+)"/g)].map(([, name]) => name);
  // The order counts as well as the names. The button dm-rule is left out of the comparison, so it
  // may appear in any case.
  expect(actions.filter((name) => name !== 'dm-rule')).toEqual(buttons);
  // Needed besides the next line, since every text contains the empty string and a missing tip
  // would otherwise go unchecked.
  expect(text.includes('hero-tip')).toBe(tip !== '');
  expect(text).toContain(tip);
});

test('whoever has used the one message reads who has to follow whom for more', () => {
  const chat = { ...blankChat(), type: 'direct', peer: 'u2', mutual: false, dmLimit: 0 } as const;
  Store.get().chats = [chat];
  const said = (user: User) => {
    Store.get().users.u2 = user;
    return relationHTML('u2', user).text;
  };
  // The angle brackets pin down the whole label. The follower's wording is a part of this one, so
  // without them the second check would also pass on the first text.
  expect(said({})).toContain('>对方回关后可发送<');
  const follower = said({ followsMe: true });
  expect(follower).toContain('>回关后可发送<');
  expect(follower).toContain('回关后即可自由私信。');
});

// A space in front does not hide a closed account, and the third name shows that the word for
// closing is not enough by itself.
test.each([
  ['已注销用户', true],
  [' 该用户已注销', true],
  ['从未注销', false],
])('a member called %s has closed the account: %s', (name, closed) => {
  expect(isClosed({ name })).toBe(closed);
});

test('a profile shows three achievements, and none that its member has taken off', () => {
  const shown = (user: User) =>
    [...achStrip(user).text.matchAll(/data-id="(\w+)"/g)].map(([, key]) => key);
  // The official account shows these three although its own list is empty.
  expect(shown({ uid: 'official', achievements: [] })).toEqual([
    ...['achFounder', 'achSevenLimit', 'achZero'],
  ]);
  const achievements = [
    { key: 'achFirst', got: true, on: false },
    { key: 'achNight', got: true },
    { key: 'achFame', got: false },
  ];
  // The first was taken off and the third never earned. The second has no on at all, which counts
  // as shown.
  expect(shown({ uid: 'u2', achievements })).toEqual(['achNight']);
  // Under ach an entry needs no got, and achFirst is expected after it although the record does
  // not name it.
  expect(shown({ uid: 'u2', ach: [{ key: 'achNight' }] })).toEqual(['achNight', 'achFirst']);
  expect(achStrip({}).text).toBe('');
});

test('members read of themselves what others read: their birthday, and a level without the team as a friend', () => {
  const birthdaySelf = { filled: true, text: '12月4日', show: true };
  const birthday = { calendar: 'solar', m: 12, d: 4 };
  Object.assign(Store.get().me, { xp: 3300, streakBest: 3, postCount: 5, birthday, birthdaySelf });
  // These are the team and u2 to u9; u10 is added by the next line. That makes nine friends, while
  // counting the team would make ten, the number that gives level 5 further down.
  ui.mutual = ['official', ...Array.from({ length: 8 }, (_, i) => `u${i + 2}`)];
  noteRelation('u10', { mutual: true });
  // The growth pages and the composer each have their own function for the level, and the two must
  // agree.
  expect([ownLevel().lv, composeLevel()]).toEqual([4, 4]);
  const { text } = renderUserProfile();
  expect(text).toContain('>LV4<');
  expect(text).toContain('🎂 12月4日');
  // The account holds this same object, so changing it here changes what the next drawing reads.
  birthdaySelf.show = false;
  expect(renderUserProfile().text).not.toContain('🎂');
  // The server may count more friends than its list names.
  Store.get().me.mutualCount = 10;
  // Ten from the server outweighs the nine in the lists and lifts both results from 4 to 5.
  expect([ownLevel().lv, composeLevel()]).toEqual([5, 5]);
  expect(renderUserProfile().text).toContain('>LV5<');
});
