import type { ReceivedLetter, Restriction, SentLetter, Unread } from './letters/record';
import type { MoodData, Quote } from './mood/record';
import type { Whisper } from './treehole/record';

export type Route = 'home' | 'quiz' | 'scan';

/** The part of the zone that the member asked for. */
export type Kind = 'home' | 'breathe' | 'treehole' | 'quiz' | 'letter';

export interface CareState {
  kind: Kind;
  route: Route;
  /** Only the letters, opened from elsewhere in the app. */
  lettersOnly: boolean;
  /** The server has said what there is, or has failed to: until then nothing stands below the head. */
  isLoaded: boolean;
  /** Where the home page was left for the body scan. */
  homeScroll: number;

  quote: Quote | null;
  mood: MoodData;
  /** The day that the moods belong to. */
  moodDate: string;
  /** The day chosen in the week. */
  selDate: string;
  /** 0 while none is chosen. */
  selectedMood: number;

  treehole: Whisper[];
  treeholeError: boolean;
  /** How many of its pages are open. */
  treeholePages: number;
  /** Cards of advice that are open, by name. */
  openCards: string[];

  letters: {
    tab: 'write' | 'inbox' | 'mine';
    inbox: ReceivedLetter[];
    mine: SentLetter[];
    inboxErr: boolean;
    mineErr: boolean;
    /** The letter whose reply box is open. */
    replying: string | null;
    /** The server keeps letters from this account, whatever the phone thinks of its age. */
    minorBlocked: boolean;
    rulesOpen: boolean;
    restriction: Restriction;
    unread: Unread;
    /** As the last look found them, whatever the lists have brought since. */
    prevUnread: Unread;
    /** Whether the counts are known: the first ones are no news. */
    unreadInit: boolean;
  };

  quiz: {
    view: 'intro' | 'quiz' | 'result';
    /** The chosen option of each question. */
    answers: (number | undefined)[];
    submitting: boolean;
    historyOpen: boolean;
    /** The result that is shown in full, -1 for none. */
    detail: number;
  };

  /** `stopped` tells an exercise that was ended from one not yet begun. */
  breathe: { running: boolean; stopped: boolean; seconds: number };
  scan: { running: boolean; paused: boolean; seconds: number };

  /** A tick over the zone: something has been done. */
  isDone: boolean;
  report: {
    kind: string;
    targetId: string;
    content: string;
    reason: string;
    busy: boolean;
  } | null;
  /** What the member has reported, as "kind:id": it cannot be reported twice. */
  reported: string[];
}

export function blankMood(date: string): MoodData {
  return { today: { value: 0, note: '', ts: 0, recorded: false, date }, streak: 0, week: [] };
}

export function newQuiz(): CareState['quiz'] {
  return { view: 'intro', answers: [], submitting: false, historyOpen: false, detail: -1 };
}

function newState(): CareState {
  return {
    kind: 'home',
    route: 'home',
    lettersOnly: false,
    isLoaded: false,
    homeScroll: 0,
    quote: null,
    mood: blankMood(''),
    moodDate: '',
    selDate: '',
    selectedMood: 0,
    treehole: [],
    treeholeError: false,
    treeholePages: 1,
    openCards: [],
    letters: {
      tab: 'write',
      inbox: [],
      mine: [],
      inboxErr: false,
      mineErr: false,
      replying: null,
      minorBlocked: false,
      rulesOpen: false,
      restriction: {
        checked: false,
        allBlocked: false,
        sendBlocked: false,
        replyBlocked: false,
        message: '',
      },
      unread: { inbox: 0, replies: 0, total: 0 },
      prevUnread: { inbox: 0, replies: 0, total: 0 },
      unreadInit: false,
    },
    quiz: newQuiz(),
    breathe: { running: false, stopped: false, seconds: 0 },
    scan: { running: false, paused: false, seconds: 0 },
    isDone: false,
    report: null,
    reported: [],
  };
}

/** Everything that the zone shows. It outlives the closing of the layer, not the sign-out. */
export const state: CareState = newState();

export function resetState(): void {
  Object.assign(state, newState());
}
