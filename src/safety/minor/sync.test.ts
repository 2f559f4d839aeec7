/*
 * Tests how the phone's record and the server's answers are reconciled when answers come late, get
 * lost or contradict a decision. The real `sync`, `record` and `server` code runs against a fake
 * `fetch` whose requests pile up in `asked`, in the order sent, until a test answers them by
 * index. The numbering in `sync` carries on from test to test, so each test signs in a fresh
 * account instead of resetting it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { guarded, isProtected } from './gate';
import { isKnownWrong, isPin } from './pin';
import { digest, protection } from './record';
import { decide, enable, hasAgreed, sync } from './sync';

/**
 * Hoisted, because `vi.mock` is moved above the imports and its factory needs this list.
 */
const said = vi.hoisted((): string[] => []);
vi.mock('../../shell/page/render', () => ({ render() {}, renderQuietly() {} }));
vi.mock('../../shell/frame/toast', () => ({ toast: (words: string) => said.push(words) }));

/** Every request waits until the test answers it, in any order. */
const asked: { path: string; answer(body: unknown, status?: number): Promise<void> }[] = [];
// Rejecting on abort lets a request that is not answered end by its time limit, as a real one
// would.
vi.stubGlobal('fetch', ({ url }: Request, { signal }: { signal: AbortSignal }) => {
  return new Promise<Response>((resolve, reject) => {
    signal.addEventListener('abort', reject);
    asked.push({
      path: url.split('/').pop() ?? '',
      async answer(body, status = 200) {
        resolve(new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }));
        // Lets the promise chains behind the answer run, so that a follow-up request is in `asked`
        // before the test goes on.
        await new Promise(setImmediate);
      },
    });
  });
});

const ON = { on: true, hasPwd: true };
const OFF = { on: false, hasPwd: false };

/**
 * Token and uid change together, and the cached record is dropped so that the next read belongs to
 * the new account.
 */
function signIn(uid: string): void {
  API.token = `token of ${uid}`;
  Store.get().me.uid = uid;
  protection.forget();
}

beforeEach(() => {
  asked.length = 0;
  said.length = 0;
  Object.assign(API, { mode: 'remote', base: 'https://api.example/' });
  signIn(`u${Math.random()}`);
});

// The questions take 1 and 2, and the decision sets `known` to 3, so both answers of "on" are
// dropped. The next two take 4 and 5; 5 is answered first, and the late "off" to 4 no longer
// counts.
test('an answer from before a decision does not undo it', async () => {
  void sync();
  const left = hasAgreed('disable', { pwd: '123456' }).then(() => decide(OFF));
  void sync();
  const [early, leave, later] = asked;
  await leave?.answer({});
  await left;
  await early?.answer(ON);
  await later?.answer(ON);
  expect(isProtected()).toBe(false);

  void sync();
  void sync();
  await asked[4]?.answer(ON);
  await asked[3]?.answer(OFF);
  expect(isProtected()).toBe(true);
});

// An empty body is a lost answer, so `hasAgreed` asks for the state, and "off" there proves the
// yes. In the second half neither request is answered: two waits of 25 seconds fit into the 60
// that pass, and the error has no words.
test('a lost yes shows in the state, and nobody waits for ever for either', async () => {
  decide(ON);
  const leave = () => hasAgreed('disable', { pwd: '123456' }, ({ on }) => !on);
  const left = leave();
  await asked[0]?.answer('');
  await asked[1]?.answer(OFF);
  expect(await left).toBe(true);

  decide(ON);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const given = leave().catch(({ message }: Error) => message);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await given).toBe('');
  vi.useRealTimers();
});

test('an answer for one account is not kept for another', async () => {
  void sync();
  signIn('somebody else');
  await asked[0]?.answer(ON);
  expect(isProtected()).toBe(false);
  // The token is still there, but without a uid `sync` returns before it asks, so the count stays
  // at 1.
  Store.get().me.uid = '';
  await sync();
  expect(asked).toHaveLength(1);
});

// While the PIN is under way, the "off" to the second question is ignored. The refusal settles the
// PIN without switching the mode off; that is done by the state asked for next, together with the
// toast.
test('switching it on holds until the server has heard of it, and tells when it was not recorded', async () => {
  void enable('123456');
  void sync();
  await asked[1]?.answer(OFF);
  expect(isProtected()).toBe(true);
  await asked[0]?.answer({ error: '保护密码需为 6 位数字' }, 400);
  expect(isProtected()).toBe(true);
  await asked[2]?.answer(OFF);
  expect(isProtected()).toBe(false);
  expect(said).toEqual(['未成年人模式没有保存到服务器，请重新开启']);
});

// The lost answer puts the PIN back to waiting, so the next `sync` sends it again before it asks
// for the state.
test('switched on without a network, it is recorded as soon as there is one', async () => {
  void enable('123456');
  await asked[0]?.answer('');
  await asked[1]?.answer('');
  void sync();
  await asked[2]?.answer({});
  await asked[3]?.answer(ON);
  expect(asked.map(({ path }) => path)).toEqual(['enable', 'state', 'enable', 'state']);
  expect([isProtected(), ...said]).toEqual([true]);
});

test('a guardian who switches it off and on again is heard, also while the first answer is missing', async () => {
  void enable('123456');
  decide(OFF);
  void enable('654321');
  await asked[1]?.answer({});
  await asked[2]?.answer(ON);
  // The first PIN gets lost after the second has replaced it. Were it put back to waiting, the
  // next `sync` would send a third "enable".
  await asked[0]?.answer('');
  void sync();
  expect(asked.map(({ path }) => path)).toEqual(['enable', 'enable', 'state', 'state', 'state']);
  expect([isProtected(), protection.get().unconfirmed]).toEqual([true, false]);
});

test.each<[body: unknown, status: number]>([
  ['', 200],
  ['<html>Wi-Fi</html>', 200],
  [{}, 200],
  [[OFF], 200],
  [{ ...OFF, error: '请重新登录' }, 200],
  [{ ...OFF, message: 'bad gateway' }, 502],
])('%j with status %i says nothing about the mode', async (body, status) => {
  // Starts from "on", so that a body wrongly taken for a state would show: several of these carry
  // "off" or no field at all.
  decide(ON);
  void sync();
  await asked[0]?.answer(body, status);
  expect(isProtected()).toBe(true);
});

// The reply has no `on`: it follows from `forced`. The count sent as text becomes 1, and the null
// e-mail an empty string.
test('what the platform forces is on', async () => {
  void sync();
  await asked[0]?.answer({ forced: true, appealCount: '1', email: null });
  expect(protection.get()).toMatchObject({
    ...{ on: true, forced: true, appealCount: 1, appealStatus: 'none', email: '', server: true },
  });
  expect(guarded('constructor')).toBe(true);
  expect(said).toEqual(['未成年人模式下该功能暂不可用']);
});

test('the phone judges a PIN only until a server has answered', () => {
  // Fixes the stored format: another result would no longer match digests already on phones. For
  // "abc" the sum runs 5381, 177670, 5863208, 193485963, which is 3772q3 in base 36, after the
  // letter l.
  expect([digest('abc'), digest('123456')]).toEqual(['l3772q3', 'lywrfq2']);
  expect(['123456', '１２３４５６', '12345', '1234567', '12345a'].map(isPin)).toEqual([
    ...[true, false, false, false, false],
  ]);
  decide({ hasPwd: true, pwd: digest('123456') });
  expect([isKnownWrong('123456'), isKnownWrong('654321')]).toEqual([false, true]);
  decide({ server: true });
  expect(isKnownWrong('654321')).toBe(false);
});
