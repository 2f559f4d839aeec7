import { record, text } from '../../../core/read';
import type { AppealKind } from '../../../core/records';
import { ownRecord } from '../../../shell/own-record';
import { APPEAL_KINDS } from './kinds';

export interface AppealDraft {
  reason: string;
  evidence: string;
  /** Where the server keeps the picture; empty without one. */
  picture: string;
}

/** What a member writes in their defence is kept until the server has it, whatever happens on the way. */
const drafts = ownRecord<Record<AppealKind, AppealDraft>>({
  key: 'qnl.appeals',
  read: (stored) =>
    Object.fromEntries(
      APPEAL_KINDS.map((kind) => [kind, readDraft(record(stored)[kind])]),
    ) as Record<AppealKind, AppealDraft>,
});

function readDraft(stored: unknown): AppealDraft {
  const { reason, evidence, picture } = record(stored);
  return { reason: text(reason), evidence: text(evidence), picture: text(picture) };
}

export function appealDraft(kind: AppealKind): AppealDraft {
  return drafts.get()[kind];
}

export function keepAppealDraft(kind: AppealKind, change: Partial<AppealDraft>): void {
  Object.assign(drafts.get()[kind], change);
  drafts.save();
}

export function forgetAppealDraft(kind: AppealKind): void {
  keepAppealDraft(kind, { reason: '', evidence: '', picture: '' });
}
