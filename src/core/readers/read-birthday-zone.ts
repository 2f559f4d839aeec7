/*
 * Builds the whole birthday screen's data from one reply. A missing part is read as an empty
 * record, so the caller gets a complete zone and never null; people and wishes are read entry by
 * entry, and an entry that is no record is dropped.
 */
import { type Fields, flag, isRecord, listOf, number, record, text } from '../base/read';
import type { BirthdayPerson, BirthdayZone, Capsule, ReceivedWish } from '../records';
import { nameOf, time } from './read-fields';
import { readPerson } from './read-person';

export function readBirthdayZone(value: unknown): BirthdayZone {
  const sent = record(value);
  const mine = record(sent.myBirthday);
  // An unreadable serverTime comes back as 0, and the phone's clock then steps in. For wishCount a
  // sent 0 counts; stats is asked only when todayWishCount is null or missing.
  return {
    today: text(sent.today),
    serverTime: time(sent.serverTime) || Date.now(),
    isMine: flag(mine.isBirthday),
    birthdayText: text(mine.birthdayText) || text(mine.text),
    birthdays: listOf(sent.birthdays, readBirthdayPerson),
    wishesReceived: listOf(sent.wishesReceived, readWish),
    wishesSent: listOf(sent.wishesSent, (wish) =>
      isRecord(wish)
        ? { toName: nameOf(wish.toName), text: text(wish.text), ts: time(wish.ts) }
        : null,
    ),
    wishCount: number(sent.todayWishCount ?? record(sent.stats).wishCount),
    capsule: readCapsule(record(sent.capsule)),
  };
}

function readBirthdayPerson(value: unknown): BirthdayPerson | null {
  const person = readPerson(value);
  if (!person?.uid || !isRecord(value)) return null;
  return {
    ...person,
    birthdayText: text(value.birthdayText),
    wishCount: number(value.wishCount),
    wished: flag(value.wished),
  };
}

function readWish(value: unknown): ReceivedWish | null {
  if (!isRecord(value)) return null;
  const { fromUid, uid, fromName, name } = value;
  // The sender's fields come after the spread so that they win over the wish's own uid and name.
  const from = readPerson({ ...value, uid: fromUid ?? uid, name: nameOf(fromName) || name });
  // When no person can be read, spreading null adds nothing and the wish is still kept.
  return { ...from, id: text(value.id), text: text(value.text), ts: time(value.ts) };
}

/** What is sealed stays so, whatever the server sends along. */
function readCapsule(sent: Fields): Capsule {
  const canOpen = flag(sent.canOpen);
  return {
    saved: flag(sent.saved),
    canOpen,
    text: canOpen ? text(sent.text) : '',
    createdAt: time(sent.createdAt),
    openAt: time(sent.openAt),
    daysLeft: number(sent.daysLeft),
  };
}
