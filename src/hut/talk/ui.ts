import type { HutMessage, HutState } from '../state/record';
import { ensure } from '../state/state';
import type { ChatStatus } from './status';

/** What the talk's screens show right now. Never stored. */
export interface ChatUi {
  loading: boolean;
  /** A message is on its way, or her answer about to be shown. */
  sending: boolean;
  /** Pictures that are being made small enough to send. */
  preparing: number;
  status: ChatStatus | null;
  error: string;
  /** She was asked in this run whether she wants to speak first. */
  proactiveChecked: boolean;
  /** The talk was fetched since it was opened. */
  isLoaded: boolean;
  /** Null: they greet the member, unless another phone tells that they are switched off. */
  rulesOpen: boolean | null;
  from: 'phone' | 'list';
  /** Time of the newest message, which comes in with a movement. */
  freshTs: number;
  /** When more words were last offered for coins without being asked for. */
  offerTs: number;
  buying: boolean;
  /** Its words stand in the field again, until the server's talk tells whether she has heard them. */
  unanswered: Spoken | null;
}

/** A message, and how often the talk had the same words before: with one time more it has arrived. */
export interface Spoken {
  message: HutMessage;
  before: number;
}

let state: ChatUi | null = null;
let of: HutState | null = null;

/** Another account finds nothing of this one's talk. */
export function chatUi(): ChatUi {
  const hut = ensure();
  if (state && of === hut) return state;
  of = hut;
  state = {
    loading: false,
    sending: false,
    preparing: 0,
    status: null,
    error: '',
    proactiveChecked: false,
    isLoaded: false,
    rulesOpen: false,
    from: 'phone',
    freshTs: 0,
    offerTs: 0,
    buying: false,
    unanswered: null,
  };
  return state;
}

export function areRulesOpen(): boolean {
  return chatUi().rulesOpen ?? !ensure().chatRulesSkip;
}
