/*
 * Reads the entries of the account's flower log and its flower tasks; what is no record gives
 * null, and the list leaves it out.
 */
import { flag, isRecord, number, text } from '../base/read';
import type { FlowerLogEntry, FlowerTask } from '../records';
import { time } from './read-fields';

export function readFlowerLogEntry(value: unknown): FlowerLogEntry | null {
  if (!isRecord(value)) return null;
  return {
    reason: text(value.reason),
    ts: time(value.ts),
    delta: number(value.delta),
    honor: flag(value.honor),
  };
}

export function readFlowerTask(value: unknown): FlowerTask | null {
  if (!isRecord(value)) return null;
  // The second argument is the fallback: a reward that cannot be read counts as 1.
  return {
    key: text(value.key),
    label: text(value.label),
    desc: text(value.desc),
    reward: number(value.reward, 1),
    done: flag(value.done),
    claimed: flag(value.claimed),
    auto: flag(value.auto),
  };
}
