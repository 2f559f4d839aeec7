/*
 * Reads the reply about invitations, passing the words meant for display through the rules for
 * names, so that direction signs are removed and long values cut.
 */
import { isRecord, listOf, number, text } from '../base/read';
import type { Invitation, Invited } from '../records';
import { nameField } from './read-fields';

/** Null when the server did not say that it knows. */
export function readInvitation(value: unknown): Invitation | null {
  if (!isRecord(value) || value.ok !== true) return null;
  const { bound } = value;
  return {
    code: line(value.code),
    inviteCodeUsed: line(value.inviteCodeUsed),
    bound: isRecord(bound)
      ? { inviterName: line(bound.inviterName), status: line(bound.status) }
      : null,
    used: number(value.used),
    records: listOf(value.records, readInvited),
  };
}

function readInvited(value: unknown): Invited | null {
  if (!isRecord(value)) return null;
  // The photo is read as plain text, since a cut at the length of a name would break a longer
  // address.
  return {
    inviteeName: line(value.inviteeName),
    inviteePhoto: text(value.inviteePhoto),
    inviteeLevel: number(value.inviteeLevel),
    inviteeLevelName: line(value.inviteeLevelName),
    status: line(value.status),
  };
}

/**
 * An object or a boolean has no reading as a name and becomes an empty string.
 */
function line(value: unknown): string {
  return nameField(value) ?? '';
}
