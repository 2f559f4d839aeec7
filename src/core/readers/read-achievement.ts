/*
 * Reads an achievement from either shape the server uses, a full record or a bare key, by running
 * both through one table of field readers.
 */
import { isRecord } from '../base/read';
import { colour } from '../base/safe';
import type { Achievement } from '../records';
import {
  countField,
  type FieldReaders,
  fill,
  flagField,
  numberField,
  textField,
  timeField,
} from './read-fields';

const ACHIEVEMENT: FieldReaders<Achievement> = {
  key: textField,
  name: textField,
  mark: textField,
  desc: textField,
  color: (value) => colour(value),
  target: numberField,
  now: numberField,
  got: flagField,
  hidden: flagField,
  limited: flagField,
  limit: countField,
  limitedLeft: countField,
  holders: countField,
  quality: textField,
  qualityLabel: textField,
  ordinal: countField,
  unlockedAt: timeField,
  timeHidden: flagField,
  on: flagField,
};

/** Short lists name an achievement by its key alone. */
export function readAchievement(value: unknown): Achievement | null {
  const sent = isRecord(value) ? value : { key: value };
  // Only the key has a default, so a field that was not sent stays missing instead of turning into
  // 0 or false. A null entry becomes an empty key and is refused below.
  const achievement = fill({ key: '' }, sent, ACHIEVEMENT);
  return achievement.key ? achievement : null;
}
