import { type Fields, isRecord, text } from '../base/read';
import { background, colour } from '../base/safe';
import type { Author, Frame, Person, Title } from '../records';
import {
  countField,
  type FieldReaders,
  fill,
  flagField,
  nameField,
  numberField,
  textField,
} from './read-fields';

const PERSON: FieldReaders<Person> = {
  uid: textField,
  name: nameField,
  avatar: countField,
  photo: textField,
  code: textField,
  official: flagField,
  v: flagField,
  vType: textField,
  vSub: textField,
  xp: numberField,
  lv: numberField,
  level: numberField,
  frame: readFrame,
  frameId: textField,
  title: readTitle,
  titleName: nameField,
  minorMode: flagField,
  minor: flagField,
};

export const AUTHOR: FieldReaders<Author> = {
  ...PERSON,
  levelName: nameField,
  levelColor: (value) => colour(value),
  levelBg: (value) => background(value),
  nameColor: (value) => colour(value),
};

/** Whoever a list names: a liker, the sender of a wish. */
export function readPerson(value: unknown): Person | null {
  return isRecord(value) ? fill<Person>({}, value, PERSON) : null;
}

/** The equipped avatar frame, whichever way it was sent; null when there is none. */
export function readFrame(value: unknown): Frame | null {
  if (typeof value === 'string' && value) return { id: value, name: '', style: '', resource: '' };
  if (!isRecord(value)) return null;
  return {
    id: text(value.id) || text(value.frameId),
    name: text(value.name),
    style: text(value.style) || text(value.ring),
    resource: picture(value),
  };
}

/** The equipped title, whichever way it was sent; null when there is none. */
export function readTitle(value: unknown): Title | null {
  if (typeof value === 'string' && value) return { key: value, name: '' };
  if (!isRecord(value)) return null;
  return {
    key: text(value.key) || text(value.id) || text(value.title),
    name: text(value.name) || text(value.titleName),
    resource: picture(value),
  };
}

function picture(item: Fields): string {
  return text(item.resource) || text(item.img) || text(item.url);
}
