import { type Fields, text } from '../../src/core/base/read';
import { deliver, messageFrom, officialChat } from '../chats';
import { sendMail } from '../mails';
import { memberByAccount, memberOf, OFFICIAL, type World } from '../world';

const KINDS: Readonly<Record<string, string>> = {
  处罚通知: 'penalty',
  举报结果: 'report',
  认证通知: 'verify',
  官方补偿: 'reward',
};

/** One mail or private message, to all or to one; says who did not get it. */
export function broadcast(world: World, given: Fields) {
  const target = text(given.uid);
  const all = [...world.members.values()].filter(({ uid }) => uid !== OFFICIAL);
  // The number of one member may be the uid of another, without its "u".
  const one =
    world.members.get(target) ?? memberByAccount(world, target) ?? memberOf(world, target);
  const named = one ? [one] : [];
  const receivers = given.scope === 'one' ? named : all;
  const failedList = receivers
    .filter(({ banned }) => banned)
    .map(({ uid }) => ({ uid, reason: '账号已封禁' }));
  if (!receivers.length) failedList.push({ uid: target, reason: '用户不存在' });
  const reached = receivers.filter(({ banned }) => !banned);
  for (const member of reached) {
    const [title, body] = [text(given.subject), text(given.text)];
    const category = text(given.category);
    const kind = KINDS[category] ?? 'system';
    if (given.mode === 'mail') sendMail(world, member, { kind, title, body, category });
    else deliver(world, officialChat(world, member), messageFrom(OFFICIAL, { text: body }));
  }
  return { sent: reached.length, failed: failedList.length, failedList };
}
