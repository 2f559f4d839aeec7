/*
 * Takes a punishment, or its end, into the stored account; events about other members are dropped.
 * Score, restrictions and badges are all written onto the same `me` and saved once, before the
 * toast, the notice and the repaint tell of them.
 */
import { sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { readSecurity } from '../../core/readers/read-security';
import { readUser } from '../../core/readers/read-user';
import type { Me, User } from '../../core/records';
import { LOW_SCORE } from '../../core/rules/standing';
import type { ServerEvents } from '../../core/server/event-stream';
import { sentFields } from '../../core/server/sent-fields';
import { toast } from '../frame/toast';
import { maybeAccountNotice } from '../news/notices';
import { renderQuietly } from '../page/render';
import { refreshSelf } from '../sync/self-refresh';

/** The account was punished, or a punishment ended. */
export const onPenalty: ServerEvents['onPenalty'] = (
  sent,
  _action,
  labels = [],
  security = null,
) => {
  const user = readUser(sent);
  if (!user?.uid || !sameUid(user.uid, 'me')) return;
  const { me } = Store.get();
  applySecurity(me, security);
  applyRestrictions(me, user);
  // `v` is overwritten each time, so a record without it takes the mark away; an empty vType,
  // photo or levelName leaves the stored one.
  Object.assign(me, {
    v: Boolean(user.v),
    ...(user.vType && { vType: user.vType }),
    ...(user.photo && { photo: user.photo }),
    ...(user.levelName && { levelName: user.levelName }),
    ...sentFields(user, ['vSub', 'xp', 'lv', 'officialCert', 'achievements', 'achShow', 'lvShow']),
  });
  Store.save();

  // The server's labels go first. When neither they nor mainPenalty give a word, as when a ban has
  // ended, no toast appears.
  const penalty = labels.join('、') || mainPenalty(user);
  if (penalty) toast(`账号处置已生效：${penalty}`);
  maybeAccountNotice(me);
  renderQuietly();
  // Brings the new score, also when an appeal was granted.
  void refreshSelf(true);
};

/**
 * Without a readable security record all four fields stay as they are; an empty level keeps the
 * former one.
 */
function applySecurity(me: Me, sent: unknown): void {
  const security = readSecurity(sent, 0);
  if (!security) return;
  me.security = security;
  me.securityScore = security.score;
  me.securityLevel = security.level || me.securityLevel || '';
  me.lowScore = security.score < LOW_SCORE;
}

/**
 * Times that are not sent become 0 and so end their block, but a missing `banned` keeps the stored
 * state. It is settled first because `muted` depends on it: with muteUntil a minute ahead, `muted`
 * is true, or false under a ban.
 */
function applyRestrictions(me: Me, user: User): void {
  const { muteUntil = 0, postBlockUntil = 0, msgBlockUntil = 0 } = user;
  const now = Date.now();
  me.banned = user.banned ?? me.banned ?? false;
  Object.assign(me, { muteUntil, postBlockUntil, msgBlockUntil });
  // A banned account is not muted besides.
  me.muted = !me.banned && (Boolean(user.muted) || muteUntil > now);
  me.postBlocked = Boolean(user.postBlocked) || postBlockUntil > now;
  me.msgBlocked = Boolean(user.msgBlocked) || msgBlockUntil > now;
}

/**
 * A ban outranks a mute; blocks on posts or messages alone give the empty text.
 */
function mainPenalty({ banned, muteUntil = 0 }: User): string {
  if (banned) return '封号';
  return muteUntil > Date.now() ? '禁言' : '';
}
