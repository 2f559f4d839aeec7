/*
 * Turns a value of unknown shape into a mail, or null when it is not a record. The table pairs
 * each field with its reader, and the results are laid over a blank mail, so the required fields
 * have a value from the start.
 */
import { flag, isRecord, number, text } from '../base/read';
import type { Mail, MailAward } from '../records';
import {
  countField,
  type FieldReaders,
  fill,
  flagField,
  nameField,
  textField,
  timeField,
} from './read-fields';

const MAIL: FieldReaders<Mail> = {
  id: textField,
  kind: textField,
  title: nameField,
  body: textField,
  category: textField,
  ts: timeField,
  read: flagField,
  postId: textField,
  // A missing award comes back as null, but comp is optional, so it becomes undefined here.
  comp: (value) => readAward(value) ?? undefined,
};

export function readMail(value: unknown): Mail | null {
  if (!isRecord(value)) return null;
  return fill<Mail>({ id: '', kind: '', title: '', body: '', ts: 0, read: false }, value, MAIL);
}

function readAward(value: unknown): MailAward | null {
  if (!isRecord(value)) return null;
  return {
    type: text(value.type),
    flowers: countField(value.flowers) ?? 0,
    xp: number(value.xp),
    content: text(value.content),
    claimed: flag(value.claimed),
  };
}
