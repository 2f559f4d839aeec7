import { type Fields, flag, isRecord, listOf, number, record, text } from '../../core/base/read';
import { nameOf } from '../../core/readers/read-fields';
import type {
  Attempt,
  Board,
  BoardRow,
  Chances,
  Day,
  Detail,
  Feedback,
  Invite,
  Question,
  Ranks,
  Result,
  Run,
  Summary,
  Today,
  Verdict,
} from './records';

export const LIMIT_MS = 15_000;

/** Options are named by letters, and there are no more of those. */
const MOST_OPTIONS = 26;

export function readDay(sent: unknown): Day {
  const { open, today, attempt, ranks } = record(sent);
  return {
    open: typeof open === 'boolean' ? open : null,
    today: readToday(today),
    attempt: isRecord(attempt) ? readAttempt(attempt) : null,
    ranks: readRanks(ranks),
  };
}

export function readToday(sent: unknown): Today {
  const today = record(sent);
  return {
    ...readChances(today),
    done: flag(today.done),
    best: readRun(isRecord(today.best) ? today.best : today),
  };
}

function readChances({ canStart, attemptsUsed, maxAttempts, invite }: Fields): Chances {
  return {
    canStart: flag(canStart),
    attemptsUsed: number(attemptsUsed) || 1,
    maxAttempts: number(maxAttempts) || 1,
    invite: readInvite(invite),
  };
}

function readRun({ endReason, score, ms, rank }: Fields): Run {
  return { endReason: text(endReason), score: number(score), ms: number(ms), rank: number(rank) };
}

function readAttempt({ id, done, current, score, answered }: Fields): Attempt {
  return {
    id: text(id),
    done: flag(done),
    current: readQuestion(current),
    score: number(score),
    answered: number(answered),
  };
}

function readQuestion(sent: unknown): Question | null {
  if (!isRecord(sent)) return null;
  const { qid, cat, q, n, opts, remainingMs } = sent;
  const words = optionsOf(opts);
  const count = Math.min(MOST_OPTIONS, Math.max(0, number(n, words.length)));
  const left = number(remainingMs, LIMIT_MS);
  return {
    qid: text(qid),
    number: number(sent.number) || 1,
    cat: text(cat),
    q: text(q),
    opts: Array.from({ length: count }, (_, i) => words[i] ?? ''),
    remainingMs: left < 0 ? LIMIT_MS : left,
  };
}

/** Empty ones stay: an answer is named by its place. */
function optionsOf(sent: unknown): string[] {
  return listOf(sent, (option) => text(option));
}

export function readInvite(sent: unknown): Invite {
  const { status, role, token, link, canAccept, canCreate, message } = record(sent);
  return {
    status: text(status),
    role: text(role),
    token: text(token),
    link: text(link),
    canAccept: flag(canAccept),
    canCreate: flag(canCreate),
    message: text(message),
  };
}

export function readRanks(sent: unknown): Ranks | null {
  if (!isRecord(sent)) return null;
  return { daily: readBoard(sent.daily), all: readBoard(sent.all) };
}

function readBoard(sent: unknown): Board {
  const { top, mine } = record(sent);
  return { top: listOf(top, readRow), mine: readRow(mine) };
}

function readRow(sent: unknown): BoardRow | null {
  if (!isRecord(sent)) return null;
  const { rank, name, photo, score, ms, days, me } = sent;
  return {
    rank: number(rank),
    name: nameOf(name) || '同好',
    photo: text(photo),
    score: number(score),
    ms: number(ms),
    days: number(days),
    me: flag(me),
  };
}

export function readVerdict(sent: unknown): Verdict {
  const { feedback, done, next, score, answered } = record(sent);
  return {
    feedback: isRecord(feedback) ? readFeedback(feedback) : null,
    done: flag(done),
    next: readQuestion(next),
    score: number(score),
    answered: number(answered),
  };
}

function readFeedback({ ok, timedOut, selected, correctPos, correctText }: Fields): Feedback {
  return {
    ok: flag(ok),
    timedOut: flag(timedOut),
    selected: number(selected, -1),
    correctPos: number(correctPos),
    correctText: text(correctText),
  };
}

/** Null for a reply that tells of no run: it could only be waited for. */
export function readResult(sent: unknown): Result | null {
  const { summary, details, ranks } = record(sent);
  if (!isRecord(summary)) return null;
  return {
    summary: readSummary(summary),
    details: Array.isArray(details) ? listOf(details, readDetail) : null,
    ranks: readRanks(ranks),
  };
}

function readSummary(sent: Fields): Summary {
  return {
    ...readRun(sent),
    ...readChances(sent),
    id: text(sent.id),
    answered: number(sent.answered),
    perfect: flag(sent.perfect),
    date: text(sent.date),
  };
}

function readDetail(sent: unknown): Detail | null {
  if (!isRecord(sent)) return null;
  return {
    number: number(sent.number),
    cat: text(sent.cat),
    q: text(sent.q),
    opts: optionsOf(sent.opts),
    selected: number(sent.selected, -1),
    answered: flag(sent.answered),
    ok: flag(sent.ok),
    status: text(sent.status),
    correctPos: number(sent.correctPos),
    correctText: text(sent.correctText),
    exp: text(sent.exp),
    src: text(sent.src),
    timeMs: number(sent.timeMs),
  };
}
