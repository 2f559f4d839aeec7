/** What the server tells of the quiz, as its readers leave it (`read-quiz.ts`). */
export interface Question {
  qid: string;
  /** Its place in the run, from 1. */
  number: number;
  cat: string;
  q: string;
  opts: readonly string[];
  /** The time left for it when it was sent. */
  remainingMs: number;
}

export interface Attempt {
  id: string;
  done: boolean;
  current: Question | null;
  score: number;
  answered: number;
}

export interface Invite {
  status: string;
  role: string;
  /** Names the member's own invitation. */
  token: string;
  link: string;
  canAccept: boolean;
  canCreate: boolean;
  message: string;
}

export interface Run {
  endReason: string;
  score: number;
  ms: number;
  /** 0 when it is on no board. */
  rank: number;
}

/** Who may still play, and who may still invite. */
export interface Chances {
  canStart: boolean;
  attemptsUsed: number;
  maxAttempts: number;
  invite: Invite;
}

export interface Today extends Chances {
  done: boolean;
  best: Run;
}

export interface BoardRow {
  rank: number;
  name: string;
  photo: string;
  score: number;
  ms: number;
  days: number;
  me: boolean;
}

export interface Board {
  top: readonly BoardRow[];
  mine: BoardRow | null;
}

export type BoardTab = 'daily' | 'all';
export type Ranks = Readonly<Record<BoardTab, Board>>;

export interface Day {
  /** Whether the activity runs; null when the server does not say. */
  open: boolean | null;
  today: Today;
  attempt: Attempt | null;
  ranks: Ranks | null;
}

export interface Feedback {
  ok: boolean;
  timedOut: boolean;
  selected: number;
  correctPos: number;
  correctText: string;
}

export interface Verdict {
  feedback: Feedback | null;
  done: boolean;
  next: Question | null;
  score: number;
  answered: number;
}

export interface Summary extends Run, Chances {
  id: string;
  answered: number;
  perfect: boolean;
  date: string;
}

export interface Detail {
  number: number;
  cat: string;
  q: string;
  opts: readonly string[];
  selected: number;
  answered: boolean;
  ok: boolean;
  status: string;
  correctPos: number;
  correctText: string;
  exp: string;
  src: string;
  timeMs: number;
}

export interface Result {
  summary: Summary;
  /** Null when the server has left them out. */
  details: readonly Detail[] | null;
  ranks: Ranks | null;
}
