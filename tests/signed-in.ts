import { POLICY_NOTICE_VERSION } from '../src/shell/policy-version';
import type { Standin } from '../standin/server';

/** The storage of a phone whose member is signed in, and has seen the introduction and the policies. */
export function signedIn(server: Standin, name: string): Record<string, string> {
  const member = [...server.world.members.values()].find((one) => one.name === name);
  const settings = { notify: true, tutorialDone: true };
  return {
    'qnl.tk': server.signIn(name),
    'qnl.v2': JSON.stringify({ version: 2, chats: [], settings }),
    [`qnl.policyAck.${member?.uid}`]: POLICY_NOTICE_VERSION,
  };
}
