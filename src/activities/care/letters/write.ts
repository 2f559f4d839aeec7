/*
 * Sends letters and replies. Both read the words from their field, check them, and hand
 * `countOnce` the request together with a `look` that searches the server's lists for the same
 * words. Success forgets the draft and loads the lists anew; a refusal first corrects the state
 * the pages draw from and is then thrown on.
 */
import { type Fields, record } from '../../../core/base/read';
import { refusalOf } from '../../../core/server/request';
import { isProtected } from '../../../safety/minor/gate';
import { isSecondTap } from '../../../shell/frame/second-tap';
import { toast } from '../../../shell/frame/toast';
import { countOnce, idsOf, isNew } from '../../../shell/page/deed';
import { once } from '../../../shell/page/once';
import { popCheck } from '../layer';
import { apiGet, apiPost, codeOf } from '../server';
import { state } from '../state';
import { forgetSent, wordsIn } from '../written';
import { loadLetterRestriction, loadLetters } from './load';
import { lettersOf, readReceived, readSent } from './record';

const SHORTEST_LETTER = 20;
export const LONGEST_LETTER = 300;
export const LONGEST_REPLY = 200;

export const postLetter = once(async () => {
  if (isProtected()) {
    toast('未成年人暂不开放向陌生人寄信');
    return;
  }
  const text = (wordsIn('letter') ?? '').trim();
  // Counted after trimming, so 18 characters and five spaces behind them are still too short. A
  // missing field gives an empty text and ends here too.
  if (text.length < SHORTEST_LETTER) {
    if (!isSecondTap()) toast('信至少需要 20 字');
    return;
  }
  if (text.length > LONGEST_LETTER) {
    toast('信不能超过 300 字');
    return;
  }
  try {
    await countOnce<object>({
      name: text,
      send: () => apiPost('/api/mental/letters', { text }),
      // The member may have sent the same words before. The ids of those letters are collected
      // first, so that an old one is not taken for the new one.
      before: async () => idsOf(state.letters.mine.filter((one) => one.text === text)),
      async look(attempt) {
        const sent = lettersOf(await askFor('mine'), readSent);
        return sent.find((one) => one.text === text && isNew(one, attempt)) ?? null;
      },
      unsure: '不确定是否已经寄出，请稍后再试',
    });
  } catch (error) {
    const code = codeOf(error);
    if (code === 'minor_blocked') state.letters.minorBlocked = true;
    // The server knows of a block that the page does not, so the restriction is asked for again.
    if (code === 'letter_blocked') void loadLetterRestriction();
    throw error;
  }
  // A letter that was taken shows that an earlier `minor_blocked` no longer holds.
  state.letters.minorBlocked = false;
  forgetSent('letter', text);
  toast('信已寄出');
  popCheck();
  void loadLetters();
});

/** Older servers give the lists one by one. */
async function askFor(box: 'inbox' | 'mine'): Promise<Fields> {
  try {
    return record((await apiGet('/api/mental/letters/bundle'))[box]);
  } catch (error) {
    // Only a 404 means an older server. Other failures are thrown on, because "could not look"
    // must not pass for "not in the list".
    if (refusalOf(error).status !== 404) throw error;
    return apiGet(`/api/mental/letters/${box}`);
  }
}

/**
 * The key of a draft, one for each letter. The reply box in the inbox and `postReply` have to use
 * the same one, or the words are not found.
 */
export const replyPlace = (letterId: string): string => `reply ${letterId}`;

export const postReply = once(async (_isMine, letterId: string) => {
  const text = (wordsIn(replyPlace(letterId)) ?? '').trim();
  if (!text) {
    toast('先写回复内容');
    return;
  }
  if (text.length > LONGEST_REPLY) {
    toast('回复不能超过 200 字');
    return;
  }
  const { letters } = state;
  try {
    await countOnce<object>({
      name: `letter reply ${letterId}`,
      send: () => apiPost('/api/mental/letters/reply', { letterId, text }),
      async look() {
        const received = lettersOf(await askFor('inbox'), readReceived);
        // A letter holds a single reply, so its id and the text are enough to recognise it, and no
        // earlier ids are needed as for a letter.
        return received.find((one) => one.id === letterId && one.reply?.text === text) ?? null;
      },
      unsure: '不确定是否已经回复，请稍后再试',
    });
  } catch (error) {
    const code = codeOf(error);
    if (code === 'already_replied') {
      // Marked here at once, so the letter counts as answered even before the reload below has
      // brought the reply, or if it fails.
      for (const one of letters.inbox) if (one.id === letterId) one.replied = true;
      closeReply(letterId);
      // The answer that was given before should stand below the letter.
      void loadLetters();
    }
    if (code === 'letter_reply_blocked') void loadLetterRestriction();
    throw error;
  }
  // Comes after the sending has succeeded: on other failures the box stays open and the draft is
  // kept for another try.
  closeReply(letterId);
  forgetSent(replyPlace(letterId), text);
  toast('回复已发送');
  void loadLetters();
});

/** The member may have opened the box of another letter meanwhile. */
function closeReply(letterId: string): void {
  if (state.letters.replying === letterId) state.letters.replying = null;
}
