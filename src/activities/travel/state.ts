import { readKey } from '../../core/base/storage';
import { belongings } from '../../shell/state/belongings';
import { KEY_MY_CODE } from './keys';
import type { Invite, Overview, Postcard } from './records';

/** What the journey shows and waits for. It belongs to one account. */
export const state = fresh();
belongings.push(() => Object.assign(state, fresh(), { myCode: '' }));

function fresh() {
  return {
    ...newOpening(),
    /** The member's region: the one they voted for last. */
    myCode: readKey(KEY_MY_CODE) ?? '',
    /** How many votes that region had after their last one. */
    myVotes: 0,

    regionAll: false,
    search: '',
    boardExpanded: false,

    /** The invitation that was made last. */
    invite: null as Invite | null,
    /** Where the postcard that is being written belongs. Its words lie with all others (`POSTCARD`). */
    postcardRegion: '',
    /** Postcards reported since the app was loaded. */
    reported: new Set<string>(),

    /**
     * What waits for the server: a claim, a vote, a like, a report, a postcard. The marks stand here and not in
     * `once`, because the sections that show them are drawn by what every answer repaints.
     */
    acting: new Set<string>(),
    /** So many of these were answered; an overview asked for before does not know of them. */
    answered: 0,
  };
}

function newOpening() {
  return {
    screen: 'loading' as 'loading' | 'retrying' | 'page' | 'guest' | 'expired' | 'failed',
    data: null as Overview | null,
    messages: [] as Postcard[],
    /** The event is not on the server yet, so far as the last failure says. */
    isMissing: false,
    retryAttempt: 0,
    /** The blocks have come in one after the other. */
    revealed: false,
    /** The postcard whose report is being made out. */
    reporting: null as Postcard | null,
  };
}

export function beginAnew(): void {
  Object.assign(state, newOpening());
}
