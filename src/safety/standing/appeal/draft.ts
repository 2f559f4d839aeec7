/*
 * Keeps the unsent parts of an appeal in the shared word store, one entry per kind and field, so
 * drafts of different kinds never mix. The form and the picture upload each write their own fields
 * and meet again when the appeal is submitted.
 */
import type { AppealKind } from '../../../core/records';
import { dropWords, setWords, wordsIn } from '../../../shell/words/words';

/** What a member writes in their defence, and where the server keeps its picture; empty without one. */
const FIELDS = ['reason', 'evidence', 'picture'] as const;

export type AppealDraft = Record<(typeof FIELDS)[number], string>;

const placeOf = (kind: AppealKind, field: keyof AppealDraft) => `appeal ${kind} ${field}`;

export function appealDraft(kind: AppealKind): AppealDraft {
  const [reason = '', evidence = '', picture = ''] = FIELDS.map((one) =>
    wordsIn(placeOf(kind, one)),
  );
  return { reason, evidence, picture };
}

export function keepAppealDraft(kind: AppealKind, change: Partial<AppealDraft>): void {
  for (const field of FIELDS) {
    const words = change[field];
    // An empty string is stored too, which is how a picture is cleared; only undefined leaves a
    // field alone.
    if (words !== undefined) setWords(placeOf(kind, field), words);
  }
}

export function forgetAppealDraft(kind: AppealKind): void {
  for (const field of FIELDS) dropWords(placeOf(kind, field));
}
