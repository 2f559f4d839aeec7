/*
 * Turns the server's untyped reply about invitations into an Invitation, field by field, with
 * readInvited making each entry of its list.
 */
import { isRecord, listOf, number, text } from './read';
import type { Invitation, Invited } from './records';

/** Null when the server did not say that it knows. */
export function readInvitation(value: unknown): Invitation | null {
  // Only the boolean true passes; an ok of 1 or "true" gives null as well.
  if (!isRecord(value) || value.ok !== true) return null;
  const { bound } = value;
  // A null bound keeps "no inviter" apart from an inviter whose name is blank.
  return {
    code: text(value.code),
    inviteCodeUsed: text(value.inviteCodeUsed),
    bound: isRecord(bound)
      ? { inviterName: text(bound.inviterName), status: text(bound.status) }
      : null,
    used: number(value.used),
    records: listOf(value.records, readInvited),
  };
}

function readInvited(value: unknown): Invited | null {
  if (!isRecord(value)) return null;
  return {
    inviteeName: text(value.inviteeName),
    inviteePhoto: text(value.inviteePhoto),
    inviteeLevel: number(value.inviteeLevel),
    inviteeLevelName: text(value.inviteeLevelName),
    status: text(value.status),
  };
}
