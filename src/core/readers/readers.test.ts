/*
 * Checks the readers against outside data of all shapes, partly with generated values and partly
 * with fixed examples. The generated tests look for rules that must hold whatever comes in: a
 * complete record or none, and a stored document that reads the same twice. The fixed ones pin
 * down how single fields are repaired, merged, shortened or dropped. Helpers build odd records and
 * reduce values to their kind, so that the shape can be compared without knowing the content.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { blankChat, blankMessage, blankPost } from '../base/blank';
import { background, webAddress } from '../base/safe';
import { seed } from '../document/demo-seed';
import { readDocument } from '../document/read-document';
import { LEVELS } from '../rules/levels';
import { readAccount } from './read-account';
import { readChat, readJoinRequest, readMessage, readPushedMessage } from './read-chat';
import { time as readTime } from './read-fields';
import { readMail } from './read-mail';
import { readComment, readPost } from './read-post';
import { readProfile, readUser, readUsers } from './read-user';

/**
 * The blank chat without its unread count, so the test below does not demand that field of
 * readChat.
 */
const { unread: _, ...listedChat } = blankChat();
const comment = { name: '', text: '', ts: 0 };
const mail = { id: '', kind: '', title: '', body: '', ts: 0, read: false };

/** Records with the fields that the reader looks for, each holding anything. */
function strange(record: object) {
  // Drawing keys from the known names makes the values reach the field readers; wholly random keys
  // would hardly ever match. The extra names add nested fields, and one that could change a
  // prototype.
  const names = [...Object.keys(record), 'frame', 'security', 'media', 'images', '__proto__'];
  return fc.oneof(fc.jsonValue(), fc.dictionary(fc.constantFrom(...names), fc.jsonValue()));
}

test('whatever the server sends becomes a complete record or none', () => {
  // Each reader stands beside a record whose fields must come back with the same kind. An empty
  // record demands no field, so only the prototype is checked there.
  const readers: [(value: unknown) => object | null, object][] = [
    [readPost, blankPost()],
    [readComment, comment],
    [readMessage, blankMessage()],
    [readChat, listedChat],
    [readMail, mail],
    [readUser, {}],
    [readProfile, { uid: '', name: '', avatar: 0, posts: [], achievements: [], banned: false }],
    [readAccount, {}],
  ];
  for (const [read, complete] of readers) {
    const kinds = Object.entries(complete).map(([name, value]) => [name, kindOf(value)]);
    fc.assert(
      fc.property(strange({ ...complete, id: 1, uid: 1 }), (value) => {
        const record = read(value);
        if (record === null) return;
        const found = Object.fromEntries(
          kinds.map(([name]) => [name, kindOf(field(record, name))]),
        );
        expect(found).toEqual(Object.fromEntries(kinds));
        expect(Object.getPrototypeOf(record)).toBe(Object.prototype);
      }),
    );
  }
});

/**
 * Looks at own entries only, so something inherited from a prototype is not taken for a field of
 * the record.
 */
function field(record: object, name: string | undefined): unknown {
  return Object.entries(record).find(([key]) => key === name)?.[1];
}

/**
 * The type of a list is "object" too, so lists get a kind of their own. Null still counts as an
 * object.
 */
function kindOf(value: unknown): string {
  return Array.isArray(value) ? 'list' : typeof value;
}

test('any stored document of this format opens, and opens the same again', () => {
  const anything = Object.fromEntries(
    Object.keys(seed()).map((name) => {
      // Each part of the document holds either any JSON or a list of records shaped like posts,
      // whether or not that part holds posts.
      return [name, fc.oneof(fc.jsonValue(), fc.array(strange(blankPost())))];
    }),
  );
  // Goes through JSON as storing does, which drops undefined fields before the document is read
  // again.
  const reopen = (value: unknown) => readDocument(JSON.parse(JSON.stringify(value)));
  fc.assert(
    fc.property(fc.record(anything), fc.array(strange(blankChat())), (rest, chats) => {
      // The version and the chats come last, so that the random parts cannot replace them.
      const document = reopen({ ...rest, version: 2, chats });
      expect(document).not.toBeNull();
      expect(reopen(document)).toEqual(document);
    }),
  );
  const demonstration = seed();
  // The reader may add fields to the demonstration document, but must not lose or change one.
  expect(reopen(demonstration)).toMatchObject(demonstration);
});

test('a stored document is repaired, and keeps what other versions put there', () => {
  const document = readDocument({
    version: 2,
    chats: [{ id: 'c', messages: [{ uid: 'u2', ts: 9, content: '/media/old.png' }, null] }, 'x'],
    me: { uid: 'u1', pass: null, v: 1, hutCoins: 7 },
    friends: [{ uid: 'u2' }],
    posts: [
      { id: 'p2', uid: 'u1', likes: 3, sending: true, sendProgress: 40 },
      { id: 'p1', uid: 'me', likes: 4 },
      { text: '没有编号' },
    ],
    users: { official: {}, u2: { official: true, _loading: true }, u3: null },
    settings: { msgSound: null, welcomePinClosed: true, mailReadIds: 5 },
    invites: ['u9'],
  });
  // Here null becomes an empty pass, v: 1 does not count as true, a friend's record shrinks to its
  // uid, and the unknown hutCoins and invites pass through.
  expect(document).toMatchObject({
    me: { uid: 'u1', pass: '', v: false, xp: 25, streak: 0, hutCoins: 7 },
    friends: ['u2'],
    settings: { msgSound: 'system', welcomePinClosed: true },
    reports: [],
    invites: ['u9'],
  });
  // toMatchObject overlooks surplus keys, so their absence needs its own check: notify was never
  // stored, and 5 is no map of mail ids.
  expect(document?.settings).not.toHaveProperty('notify');
  expect(document?.settings).not.toHaveProperty('mailReadIds');
  // The post without an id is gone, the others keep their order, and the stored progress of 40
  // survives.
  expect(document?.posts.map(({ id, sendProgress }) => [id, sendProgress])).toEqual([
    ['p2', 40],
    ['p1', undefined],
  ]);
  expect(document?.chats[0]?.messages).toMatchObject([{ image: '/media/old.png', text: '' }]);
  // u3 held null and is dropped, and the _loading mark does not outlive the run that set it.
  expect(document?.users).toEqual({
    official: { photo: '', v: true, xp: 0 },
    u2: { photo: '', v: true, xp: 1500, official: true },
  });
});

test('what could not be written down again is left out, and a chat that is there twice is whole', () => {
  // Lists nested 9000 deep can be parsed, but stand for values too deep to be written down again.
  const endless = JSON.parse(`${'['.repeat(9000)}${']'.repeat(9000)}`);
  const message = (id: string, ts: number) => ({ id, uid: 'u2', ts, text: id });
  const document = readDocument({
    version: 2,
    chats: [
      { id: 'c', messages: [message('s1', 1), message('s3', 3)] },
      { id: 'c', messages: [message('s2', 2), message('s3', 3)] },
    ],
    posts: [{ id: 'p1', myFlower: endless, mood: endless }],
    settings: { chatChoices: { c: { pinned: endless } } },
    notes: endless,
  });
  expect(() => JSON.stringify(document)).not.toThrow();
  expect(document?.chats).toHaveLength(1);
  // The copies hold s1, s3 and s2, s3. Together they give each message once, in order of time.
  expect(document?.chats[0]?.messages.map(({ id }) => id)).toEqual(['s1', 's2', 's3']);
});

test('of a text without end only the beginning is kept, of a picture everything', () => {
  const endless = '好'.repeat(1_000_000);
  const picture = `data:image/png;base64,${endless}`;
  const post = readPost({ id: 'p1', name: endless, text: endless, media: [picture] });
  expect(post?.name.length).toBeLessThanOrEqual(100);
  expect(post?.text.length).toBeLessThanOrEqual(20_000);
  // A picture cut short would be broken, so the limits on words must not apply to its data.
  expect(post?.media).toEqual([picture]);
  expect(readMessage({ text: endless, image: picture })).toMatchObject({ image: picture });
});

// Both rows exceed the 60,000 characters allowed for markup; the second has 16 characters 4000
// times, which is 64,000. The markup is dropped whole and the plain text remains.
test.each([
  [
    'a picture among them',
    `<b>灯落</b><img src="data:image/png;base64,${'A'.repeat(60_000)}">在水上`,
  ],
  ['many lines', '<div>灯落在水上</div>'.repeat(4000)],
])('%s costs a post none of its words', (_, html) => {
  expect(readPost({ id: 'p1', text: '灯落在水上', html })).toMatchObject({
    text: '灯落在水上',
    html: '',
  });
});

test('a name cannot turn the words behind it, and one of nothing else is none', () => {
  // All seven names go into a set, so a single entry proves that the readers agree. The pushed
  // fromName holds nothing but a direction mark, so the name behind it has to be used.
  const named = (name: string) => [
    readUser({ name })?.name,
    readPost({ id: 'p1', name })?.name,
    readComment({ name })?.name,
    readChat({ id: 'c1', name })?.name,
    readMessage({ name })?.name,
    readPushedMessage({ fromName: '\u2069', name }).name,
    readJoinRequest({ uid: 'u2', name })?.name,
  ];
  expect(new Set(named('\u202E夜🌙\u2066שלום'))).toEqual(new Set(['夜🌙שלום']));
  expect(new Set(named('\u202E\u2069'))).toEqual(new Set(['']));
  // Lines from sys carry names inside their text, so the direction marks must go from there as
  // well.
  const line = { uid: 'sys', text: '夜\u202E航 加入了群聊' };
  expect(readMessage(line)?.text).toBe('夜航 加入了群聊');
  expect(readPushedMessage({ from: 'sys', text: line.text }).text).toBe('夜航 加入了群聊');
});

test('members named like parts of the language are only members', () => {
  // Written as text because JSON.parse makes "__proto__" an ordinary own key, whereas an object
  // literal would set the prototype.
  const text = '{"version":2,"chats":[],"users":{"__proto__":{"name":"甲"}},"strangerMsg":{}}';
  const document = readDocument(JSON.parse(text));
  expect(document?.users.constructor).toBeUndefined();
  expect(document?.strangerMsg.toString).toBeUndefined();
  expect(Object.keys(document?.users ?? {})).toEqual(['__proto__']);
  // A new object shows whether reading has changed the prototype that all objects share.
  expect(({} as { name?: string }).name).toBeUndefined();
});

test('a record of an event holds only what was sent', () => {
  // A null photo was sent and means an empty one, while a null lv is no number and leaves nothing
  // behind.
  expect(readUser({ uid: 42, name: '半夏', photo: null, lv: null, frame: undefined })).toEqual({
    uid: '42',
    name: '半夏',
    photo: '',
  });
  expect(readUsers({ list: [{ uid: 'u1' }, 7] })).toEqual([{ uid: 'u1' }]);
  expect(readUsers([{ uid: 'u1' }])).toHaveLength(1);
});

test('a profile replaces what the server no longer sends, and nothing else', () => {
  // Laid over what is known, the profile empties bio and follow, which it lacks. A title may be
  // left out of a profile, so the known null stays.
  const known = { name: '半夏', bio: '画画', title: null, follow: true };
  const profile = readProfile({ uid: 'u2', flowerReceived: -3, lowScore: 1, ach: ['achStay'] });
  expect({ ...known, ...profile }).toMatchObject({
    name: '',
    bio: '',
    title: null,
    ach: [{ key: 'achStay' }],
    follow: false,
    flowerReceived: 0,
    lowScore: false,
    achTimePublic: true,
    lvShow: 'lv',
  });
  expect(readProfile({ name: '半夏' })).toBeNull();
});

test('an account reply shows what was sent', () => {
  // The score of 0 in the security record wins over the separate 90 and sets securityScore too. In
  // following, records shrink to their uid, 5 becomes text and null is dropped.
  const reply = readAccount({
    uid: 'u1',
    frame: null,
    security: { score: 0, level: '受限' },
    securityScore: 90,
    following: ['u2', { uid: 'u3' }, 5, null],
    today: '2026-12-1',
    checkedToday: 1,
    levelOverride: null,
  });
  expect(reply).toEqual({
    uid: 'u1',
    frame: null,
    security: { score: 0, level: '受限', violations: 0, banned: false },
    securityScore: 0,
    securityLevel: '受限',
    following: ['u2', 'u3', '5'],
    serverDay: '2026-12-1',
    checkinToday: true,
  });
  expect(readAccount({ uid: 'u1' })).toEqual({ uid: 'u1' });
  expect(readAccount('<html>')).toBeNull();
});

test('every time has a date, also when it is read again', () => {
  const now = Date.parse('2026-12-31T20:00');
  // The same moment arrives in seconds and as text in microseconds. A date ends at 8.64e15
  // milliseconds, so one more is scaled down by 1000; 1e308 divided by 1000 ninety-eight times
  // gives 1e14. Reading the result again must not scale it further.
  const rows: [unknown, number][] = [
    [now / 1000, now],
    [String(now * 1000), now],
    [null, 0],
    [-5, 0],
    [8.64e15 + 1, 8.64e12],
    [1e308, 1e14],
  ];
  for (const [sent, time] of rows) expect(readTime(readTime(sent)), String(sent)).toBe(time);
});

test('a message takes its picture from wherever the server put it', () => {
  // An empty image is passed over, url comes before src, and content counts only when it looks
  // like the address of a picture.
  const rows: [object, string][] = [
    [{ img: '/media/a.png' }, '/media/a.png'],
    [{ image: '', url: '/media/b.png', src: '/media/c.png' }, '/media/b.png'],
    [{ content: '/media/d.gif' }, '/media/d.gif'],
    [{ content: '晚上好' }, ''],
  ];
  for (const [sent, image] of rows) expect(readMessage(sent)?.image).toBe(image);
  expect(readMessage({ animated: 1 })?.animated).toBe(false);
});

test('what strangers write cannot leave its place in a style or a link', () => {
  // It begins with a valid colour, so a check of the beginning alone would let the rest through.
  // In a pair, a refused colour becomes empty and keeps its place.
  const red = '#F00;position:fixed';
  const post = readPost({
    id: 'p1',
    nameColor: red,
    levelBg: red,
    media: [['#abc', red], { a: red }],
  });
  expect(post).toMatchObject({
    nameColor: '',
    levelBg: '',
    media: [
      ['#abc', ''],
      ['', ''],
    ],
  });
  // The quote and the bracket would end the address inside a style; encoded as %22 and %29, they
  // stay part of it.
  expect(readUser({ bgImg: '/media/a.jpg");color:red' })?.bgImg).toBe(
    '/media/a.jpg%22%29;color:red',
  );
  // The background of a built-in level must pass the same check unchanged.
  const { bg } = LEVELS[5] ?? {};
  expect(background(bg)).toBe(bg);

  // Of these only the https address is kept; other schemes, a bare path and null all give an empty
  // string.
  const links: [unknown, string][] = [
    ['https://quenlo.example/a?b=1', 'https://quenlo.example/a?b=1'],
    ['javascript:alert(1)', ''],
    ['intent://x', ''],
    ['/page', ''],
    [null, ''],
  ];
  for (const [address, safe] of links) expect(webAddress(address)).toBe(safe);
});
