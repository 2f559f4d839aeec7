import { randomBytes } from 'node:crypto';
import { refuse } from '../http';
import type { Member } from '../records';

interface Invitation {
  token: string;
  day: string;
  link: string;
  from: Member;
  by: Member | null;
}

/** Each member invites or accepts once a day, and both sides then have one more run. */
export function createInvitations() {
  const all: Invitation[] = [];
  const on = (day: string) => all.filter((one) => one.day === day);
  const rewarded = (member: Member, day: string) =>
    on(day).find(({ from, by }) => by && (from === member || by === member));

  return {
    rewarded: (member: Member, day: string) => Boolean(rewarded(member, day)),

    of(member: Member, day: string) {
      const own = on(day).find(({ from }) => from === member);
      const done = rewarded(member, day);
      const { token = '', link = '' } = own ?? {};
      if (!done) {
        const status = own ? 'pending' : 'none';
        return { status, role: own && 'inviter', token, link, canAccept: true, canCreate: !own };
      }
      const isOwn = done === own;
      const friend = isOwn ? done.by : done.from;
      return {
        status: 'accepted',
        role: isOwn ? 'inviter' : 'invitee',
        token,
        link,
        canAccept: false,
        canCreate: false,
        message: `你和${friend?.name ?? '好友'}各增加了 1 次答题机会`,
      };
    },

    create(member: Member, day: string, linkTo: (token: string) => string): void {
      if (rewarded(member, day)) refuse(409, '今天已经参与过邀请，明天再来');
      if (on(day).some(({ from }) => from === member)) return;
      const token = `qinv_${randomBytes(8).toString('hex')}`;
      all.push({ token, day, link: linkTo(token), from: member, by: null });
    },

    accept(member: Member, day: string, token: string): void {
      const invitation = on(day).find((one) => one.token === token);
      if (!invitation) refuse(404, '邀请链接无效或已过期，请让好友重新生成');
      // The same phone asks again when the reply was lost.
      if (invitation.by === member) return;
      if (invitation.from === member) refuse(409, '不能接受自己的邀请');
      if (rewarded(member, day)) refuse(409, '你今天已经参与过邀请，明天再来');
      if (rewarded(invitation.from, day)) refuse(409, '这位好友今天已经完成过邀请');
      invitation.by = member;
    },
  };
}
