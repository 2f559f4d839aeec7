import { randomInt } from 'node:crypto';
import { type Fields, text } from '../../src/core/base/read';
import { MIN } from '../days';
import { sendMail } from '../mails';
import type { World } from '../world';

const VALID_FOR = 15 * MIN;

const sixDigits = () => String(randomInt(1_000_000)).padStart(6, '0');

/** A new PIN for a guardian who can read the account's security e-mail. */
export function pinReset(world: World) {
  const codes = new Map<string, { code: string; until: number }>();
  return {
    prepare({ uid }: Fields) {
      const member = world.members.get(text(uid));
      if (!member?.securityEmail) return { bound: false };
      const code = sixDigits();
      codes.set(member.uid, { code, until: world.now() + VALID_FOR });
      const body = `您好：\n\n${member.name} 的未成年人保护密码正在重置，验证码是 ${code}，15 分钟内有效。\n\n岚汐官方团队`;
      return { bound: true, email: member.securityEmail, body };
    },
    reset({ uid, email, code }: Fields) {
      const member = world.members.get(text(uid));
      const given = codes.get(text(uid));
      const fits = given?.code === code && (given?.until ?? 0) > world.now();
      if (!member || !fits || email !== member.securityEmail)
        return { error: '验证码不正确或已过期' };
      codes.delete(member.uid);
      const tempPwd = sixDigits();
      Object.assign(member.minor, { on: false, pwd: '' });
      sendMail(world, member, {
        kind: 'system',
        title: '未成年人保护密码已重置',
        body: `临时保护密码：${tempPwd}。请重新开启保护并立即更换密码。`,
      });
      return { tempPwd };
    },
  };
}
