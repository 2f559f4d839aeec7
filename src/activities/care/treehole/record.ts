/*
 * Turns one message as sent by the server into a Whisper, or into null if it is no record or lacks
 * the id by which it is later found.
 */
import { flag, isRecord, number, text } from '../../../core/base/read';
import { time } from '../../../core/readers/read-fields';

/** A message without a name. */
export interface Whisper {
  id: string;
  text: string;
  ts: number;
  likes: number;
  liked: boolean;
}

export function readWhisper(sent: unknown): Whisper | null {
  if (!isRecord(sent) || !text(sent.id)) return null;
  return {
    id: text(sent.id),
    text: text(sent.text),
    ts: time(sent.ts),
    likes: number(sent.likes),
    liked: flag(sent.liked),
  };
}
