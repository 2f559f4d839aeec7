import { isRecord, record, text } from '../../../core/base/read';
import { Store } from '../../../core/document/store';
import { sameAccount } from '../../../core/server/connection';
import { toast } from '../../../shell/frame/toast';
import { isGuest } from '../../../shell/state/guest';
import { layer } from '../layer';
import { readInvite, readToday } from '../read-quiz';
import type { Invite } from '../records';
import { apiPost, errText } from '../server';
import { goLogin } from '../sign-in';
import { isEngaged, newStep, state } from '../state';
import { closeInviteCard, showInviteAccepted, showInviteFailed } from './over';
import { keepInvite } from './token';

const REWARDED = '邀请成功，双方各增加 1 次答题机会';

/** Accepts the invitation in hand, once, where the day allows it. Else says why it cannot be accepted. */
export function maybeAutoAccept(): void {
  const { inviteToken: token, data, waiting } = state;
  if (!layer.isOpen() || isGuest() || !token || state.autoAcceptToken === token) return;
  if (!data || data.open === false || waiting) return;
  const obstacle = obstacleTo(token, data.today.invite);
  if (!obstacle) {
    state.autoAcceptToken = token;
    void acceptInvite();
  } else if (state.inviteNoticeToken !== token) {
    state.inviteNoticeToken = token;
    state.inviteNotice = obstacle;
    layer.paint();
    // Below the rules nobody would look for the reason why nothing happens.
    layer.element?.querySelector('.qz-notice')?.scrollIntoView({ block: 'center' });
  }
}

function obstacleTo(token: string, { token: own, status, role, canAccept }: Invite): string {
  if (own === token) return '这是你自己生成的邀请链接，发给好友打开即可，不能接受自己的邀请';
  if (canAccept) return '';
  if (status === 'accepted') return '这份邀请已经接受成功，双方各增加 1 次答题机会';
  if (status === 'pending' && role === 'inviter') {
    return '今天已经生成过邀请，但服务端没有放开接受；请更新后再试';
  }
  const hasTakenPart = role === 'invitee' || role === 'both';
  return status === 'none' && !hasTakenPart
    ? '邀请链接无效或已过期，请让好友重新生成'
    : '今天已经参与过邀请，不能再接受其他邀请';
}

export function acceptByHand(): void {
  closeInviteCard();
  if (isGuest()) toast('请先登录，再接受这份邀请');
  else if (!state.inviteToken) toast('没有找到邀请链接，请让好友重新发送');
  void acceptInvite();
}

async function acceptInvite(): Promise<void> {
  if (state.inviteBusy) return;
  if (isGuest()) {
    goLogin();
    return;
  }
  const { inviteToken: token } = state;
  if (!token) return;
  const { left } = layer;
  const isMine = sameAccount();
  state.inviteBusy = 'accept';
  layer.paint();
  try {
    const reply = record(await apiPost('/api/quiz/invite/accept', { token }));
    if (!isMine()) return;
    if (Store.get().quizInvite === token) keepInvite('');
    const words = text(reply.message) || REWARDED;
    if (left.aborted) {
      toast(words);
      return;
    }
    Object.assign(state, { inviteBusy: null, inviteToken: '', autoAcceptToken: '' });
    Object.assign(state, { inviteNotice: '', inviteNoticeToken: '' });
    takeChances(reply);
    offerRun();
    tellReward(words);
  } catch (error) {
    if (left.aborted) return;
    const words = errText(error);
    Object.assign(state, { inviteBusy: null, inviteNotice: words, inviteNoticeToken: token });
    if (!isEngaged()) showInviteFailed(words);
  }
}

/** What may still be played today, on the intro and beside the result. */
export function takeChances({ today, invite }: { today?: unknown; invite?: unknown }): void {
  const { data, result } = state;
  if (!data) return;
  if (isRecord(today)) data.today = readToday(today);
  else data.today.invite = readInvite(invite);
  const { canStart, maxAttempts, attemptsUsed, invite: now } = data.today;
  if (result) Object.assign(result.summary, { canStart, maxAttempts, attemptsUsed, invite: now });
}

/** From the result of a used-up day, or one that did not load, back to where the new run begins. */
function offerRun(): void {
  const { view, error, data } = state;
  if (isEngaged() || !data?.today.canStart || (view !== 'result' && !error)) return;
  newStep();
  Object.assign(state, { view: 'intro', waiting: '', error: '' });
}

/** Whoever is playing reads one line; their question stays as it is. */
export function tellReward(words = REWARDED): void {
  toast(words);
  if (!isEngaged()) showInviteAccepted(words);
}
