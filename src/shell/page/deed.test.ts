/*
 * Plays a server and a phone against countOnce, to see that a deed is neither done twice nor
 * wrongly reported. A Fate says how a request ends, `isAway` makes the books unreadable, and fake
 * timers carry the clock past the looks that settle what was left open. Loading the modules afresh
 * stands for a new run of the app, while `stored` keeps what the phone has written. One harness
 * has words with ids as a trace, the other a bare count of points.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.mock('./render');

type Fate = 'done' | 'never arrives' | 'answer lost' | 'refused' | 'app ends';

/** The server's books. */
let books: { id: string; words: string; ts: number }[] = [];
const write = (words: string) =>
  books.push({ id: `w${books.length}`, words, ts: Date.now() + serverAhead });
let isAway = false;
let serverAhead = 0;
const stored = new Map<string, string>();

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-12-01T20:00') });
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
    removeItem: (key: string) => stored.delete(key),
  });
  books = [];
  isAway = false;
  serverAhead = 0;
  stored.clear();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** Each run of the app begins with what the phone has stored. */
async function startApp() {
  // Drops the queue, the open deeds and what was found, which live in module variables; the notes
  // in `stored` outlast it.
  vi.resetModules();
  const { countOnce, idsOf, isNew } = await import('./deed');
  // Loaded after the reset too, so that deed.ts and the test share one ApiError class.
  const { ApiError } = await import('../../core/server/request');
  return (words: string, fate: Fate = 'done'): Promise<string> =>
    countOnce<object>({
      name: words,
      async send() {
        if (fate === 'refused') throw new ApiError('今天的次数已用完', 429, {});
        if (fate !== 'never arrives') write(words);
        if (fate === 'app ends') return new Promise(() => {});
        if (fate !== 'done') throw new Error('网络连接失败');
        return {};
      },
      before: async () => idsOf(books.filter((one) => one.words === words)),
      async look(attempt) {
        if (isAway) throw new Error('网络连接失败');
        return books.find((one) => one.words === words && isNew(one, attempt)) ?? null;
      },
      unsure: '不确定是否已经发布',
    }).then(
      () => '已发布',
      (error: Error) => error.message,
    );
}

test('a deed counts once, and what is said of it is true', async () => {
  let say = await startApp();
  expect(await say('风很大', 'never arrives')).toBe('网络连接失败');
  expect(await say('风很大')).toBe('已发布');
  expect(await say('雨停了', 'answer lost')).toBe('已发布');
  expect(await say('雪', 'refused')).toBe('今天的次数已用完');
  expect(books.map(({ words }) => words)).toEqual(['风很大', '雨停了']);

  isAway = true;
  expect(await say('晚安', 'answer lost')).toBe('不确定是否已经发布');
  expect(await say('晚安')).toBe('不确定是否已经发布');
  isAway = false;
  expect(await say('晚安')).toBe('已发布');
  expect(books).toHaveLength(3);

  void say('早', 'app ends');
  // Lets the note be stored and the send begin before the modules are replaced.
  await vi.advanceTimersByTimeAsync(0);
  say = await startApp();
  expect(await say('早')).toBe('已发布');
  expect(books).toHaveLength(4);

  // Whoever says the same once more means it.
  expect(await say('早')).toBe('已发布');
  expect(books).toHaveLength(5);
});

test('the same words of others, or of another day, are another deed', async () => {
  const say = await startApp();
  await say('晚安', 'never arrives');
  vi.advanceTimersByTime(3_600_000);
  write('晚安');
  // The looks every 20 s have let the note go within the hour, so the words somebody else has just
  // written are not taken for this deed.
  await say('晚安');
  expect(books).toHaveLength(2);

  // Also when the phone's clock was a month ahead, and is set right.
  for (const later of [86_400_001, -30 * 86_400_000]) {
    books = [];
    void (await startApp())('早', 'app ends');
    await vi.advanceTimersByTimeAsync(0);
    vi.setSystemTime(Date.now() + later);
    await (await startApp())('早');
    expect(books).toHaveLength(2);
  }
});

test('a phone whose clock is minutes off knows its own words, and tells them from those before', async () => {
  const say = await startApp();
  serverAhead = -120_000;
  // The entry is stamped 120 s before the attempt, within the five minutes that isThen allows.
  expect(await say('潮水', 'answer lost')).toBe('已发布');
  // w0 now stands in `before`, so the words from the first time are no trace of this one.
  expect(await say('潮水', 'never arrives')).toBe('网络连接失败');
  expect(books).toHaveLength(1);
});

/** Points that operators take from an account: all of them leave the same trace. */
async function startConsole() {
  vi.resetModules();
  const { countOnce, deedsOf, settleDeeds } = await import('./deed');
  const looked = vi.fn();
  const warningTo = deedsOf('warning', () => ({
    before: async () => String(await readPoints()),
    async look({ before }) {
      looked();
      // 100 points before and 90 now look like this warning, whoever took them.
      return (await readPoints()) === Number(before) - 10 ? {} : null;
    },
    unsure: '不确定是否已经处置',
  }));
  const warn = (fate: Fate = 'done') =>
    countOnce<object>({
      ...warningTo('u1'),
      async send() {
        if (fate !== 'never arrives') points -= 10;
        if (fate === 'app ends') return new Promise(() => {});
        if (fate !== 'done') throw new Error('网络连接失败');
        return {};
      },
    }).then(
      () => '已处理',
      (error: Error) => error.message,
    );
  return { warn, settleDeeds, looked };
}

let points = 100;
async function readPoints(): Promise<number> {
  if (isAway) throw new Error('网络连接失败');
  return points;
}

test('what others do later is no trace of a deed that never arrived', async () => {
  points = 100;
  let { warn, settleDeeds, looked } = await startConsole();
  expect(await warn('never arrives')).toBe('网络连接失败');
  isAway = true;
  await vi.advanceTimersByTimeAsync(60_000);
  isAway = false;
  await vi.advanceTimersByTimeAsync(60_000);
  // By now a look has found 100 instead of 90 and dropped the note. Were it still there, this drop
  // by somebody else would pass for the warning and nothing would be sent.
  points = 90;
  expect(await warn()).toBe('已处理');
  expect(points).toBe(80);

  // The app ends, and the next run looks before anybody else acts.
  expect(await warn('never arrives')).toBe('网络连接失败');
  const later = Date.now() + 60_000;
  // The ended run must not look with its own timers. The clock then moves without firing any, far
  // enough that the request can no longer arrive.
  vi.clearAllTimers();
  vi.setSystemTime(later);
  ({ warn, settleDeeds, looked } = await startConsole());
  settleDeeds();
  await vi.advanceTimersByTimeAsync(0);
  expect(looked).toHaveBeenCalledOnce();
  points = 70;
  expect(await warn()).toBe('已处理');
  expect(points).toBe(60);

  // One that arrived late is remembered, whatever others have done since.
  expect(await warn('never arrives')).toBe('网络连接失败');
  points = 50;
  await vi.advanceTimersByTimeAsync(100_000);
  // settleDeeds sets its next timer while the look is still under way, so one more round with
  // nothing open has to pass before none is left.
  expect(vi.getTimerCount(), 'nobody looks for it any more').toBe(0);
  points = 40;
  expect(await warn()).toBe('已处理');
  expect(points).toBe(40);
});

test('what was found late is done for its own day, and no answer to the next morning', async () => {
  vi.resetModules();
  const { countOnce, deedsOf } = await import('./deed');
  let days: string[] = [];
  const today = () => new Date().toDateString();
  const lookToday = async () => (days.includes(today()) ? {} : null);
  const voteFor = deedsOf('vote', () => ({ look: async () => days[0] ?? null, unsure: '' }));
  // The check-in has no kind, and its look tells the days apart itself. The vote's look returns
  // whatever stands first, so there the day has to come from the attempt.
  for (const deed of [{ name: 'checkin', look: lookToday, unsure: '' }, voteFor('泉州')]) {
    for (const [later, times] of [
      [60_000, 1],
      [12 * 3_600_000, 2],
    ] as const) {
      days = [];
      const act = (send: () => unknown) =>
        countOnce<unknown>({ ...deed, send: async () => send() });
      await act(() => Promise.reject(new Error('网络连接失败'))).catch(() => {});
      days.push(today());
      await vi.advanceTimersByTimeAsync(60_000 + later);
      await act(() => days.push(today()));
      expect(days, `${deed.name} after ${later} ms`).toHaveLength(times);
    }
  }
});

test('what has arrived late and was undone since can be done again', async () => {
  vi.resetModules();
  const { countOnce, deedsOf } = await import('./deed');
  let isBanned = false;
  const banOf = deedsOf('ban', () => ({
    look: async () => (isBanned ? {} : null),
    canEnd: () => true,
    unsure: '不确定是否已经处置',
  }));
  const ban = (send: () => Promise<object>) => countOnce<object>({ ...banOf('u1'), send });
  await ban(() => Promise.reject(new Error('网络连接失败'))).catch(() => {});
  isBanned = true;
  await vi.advanceTimersByTimeAsync(60_000);
  isBanned = false;
  // Since canEnd holds, the earlier find is not reused: the look runs again, sees no ban and lets
  // the send go out. Otherwise the remembered answer would be returned and the ban would stay
  // lifted.
  await ban(async () => {
    isBanned = true;
    return {};
  });
  expect(isBanned).toBe(true);
});

test('where the books cannot be read before, the deed goes out all the same', async () => {
  points = 100;
  isAway = true;
  const { warn } = await startConsole();
  expect(await warn()).toBe('已处理');
  // The points fall from 90 to 80, but without a count from before there is nothing to compare, so
  // it is unsure at once.
  expect(await warn('answer lost')).toBe('不确定是否已经处置');
  expect(points).toBe(80);
});

test('what became of a deed is told once, however many ask', async () => {
  const { countOnce, recallDeed } = await import('./deed');
  const vote = { name: 'vote', look: async () => books[0] ?? null, unsure: '不确定是否已经投出' };
  const send = () => {
    write('泉州');
    return Promise.reject(new Error('网络连接失败'));
  };
  // Leaves a vote that is in the books and still noted: its answer is lost and its own look fails
  // as well.
  const lose = () => {
    books = [];
    const look = () => Promise.reject(new Error('网络连接失败'));
    return countOnce<object>({ ...vote, send, look }).catch(() => null);
  };
  const told = async (...asked: Promise<object | null>[]) =>
    (await Promise.all(asked)).filter(Boolean).length;

  await lose();
  expect(await told(recallDeed(vote), recallDeed(vote))).toBe(1);
  await lose();
  // recallDeed sees the queue taken when its look returns and gives way; countOnce finds the vote
  // and sends nothing.
  expect(await told(recallDeed(vote), countOnce<object>({ ...vote, send }))).toBe(1);
  expect(books).toHaveLength(1);
});

test('words without an answer are known from the notes of older versions, and stay in none', async () => {
  const at = Date.now();
  const attempt = { at, until: at, what: '', before: '' };
  for (const note of [{ text: '风很大', at, last: at }, { 风很大: attempt }]) {
    stored.set('qnl.mental.unanswered.me', JSON.stringify(note));
    books = [{ id: 'w0', words: '风很大', ts: at }];
    const say = await startApp();
    await say('风很大');
    expect(books).toHaveLength(1);
    void say('雨停了', 'app ends');
    await vi.advanceTimersByTimeAsync(0);
    // The send is still pending, so its note is in storage, but the words must not be readable
    // there.
    expect(stored.get('qnl.mental.unanswered.me')).not.toMatch(/风|雨/);
  }
});
