import { POLICY_NOTICE_VERSION } from '../src/shell/news/policy-version';
import type { Member } from '../standin/records';
import type { Standin } from '../standin/server';
import { memberByName } from '../standin/world';
import type { Phone } from './phone';

/** What the server knows of the member with this name. */
export function memberNamed({ world }: Standin, name: string): Member {
  const found = memberByName(world, name);
  if (!found) throw new Error(`nobody is called ${name}`);
  return found;
}

/** The storage of a phone whose member is signed in, and has seen the introduction and the policies. */
export function signedIn(server: Standin, name: string): Record<string, string> {
  const settings = { notify: true, tutorialDone: true };
  return {
    'qnl.tk': server.signIn(name),
    'qnl.v2': JSON.stringify({ version: 2, chats: [], settings }),
    ...seenPolicies(memberNamed(server, name).uid),
  };
}

/** Otherwise their news come up at some moment, over what is tapped next. */
const seenPolicies = (uid: string) => ({ [`qnl.policyAck.${uid}`]: POLICY_NOTICE_VERSION });

/** By hand, at the sign-in page. */
export async function signIn(phone: Phone, account: string, pass: string): Promise<void> {
  await phone.write('6 位编号，或注册时填的用户名', account);
  await phone.write('注册时设置的口令', pass);
  await phone.page.getByLabel('我已阅读并同意').check();
  await tapSignIn(phone);
}

export function tapSignIn({ page, tap }: Phone): Promise<void> {
  return tap(page.getByRole('button', { name: '登录', exact: true }));
}

/** The server ends the session of one member, and on the same phone another signs in. */
export async function handOver(
  phone: Phone,
  server: Standin,
  { from, to }: { from: string; to: string },
): Promise<void> {
  const { uid, pass } = memberNamed(server, to);
  await phone.page.evaluate((seen) => Object.assign(localStorage, seen), seenPolicies(uid));
  server.push(from, { type: 'kick', kind: 'session' });
  await phone.tap('重新登录');
  await signIn(phone, to, pass);
  await phone.sees(`欢迎回来，${to}`);
}
