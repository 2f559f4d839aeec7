import { record } from '../../../core/read';
import { isProtected } from '../../../safety/minor/gate';
import { once } from '../../../shell/once';
import { toast } from '../../../shell/toast';
import { popCheck } from '../layer';
import { sendOnce } from '../lost-answer';
import { apiGet, apiPost, codeOf } from '../server';
import { state } from '../state';
import { forgetSent, wordsIn } from '../written';
import { loadLetterRestriction, loadLetters } from './load';
import { lettersOf, readSent, type SentLetter } from './record';

const SHORTEST_LETTER = 20;
export const LONGEST_LETTER = 300;
export const LONGEST_REPLY = 200;

export const postLetter = once(async () => {
  if (isProtected()) {
    toast('未成年人暂不开放向陌生人寄信');
    return;
  }
  const text = (wordsIn('letter') ?? '').trim();
  if (text.length < SHORTEST_LETTER) {
    toast('信至少需要 20 字');
    return;
  }
  if (text.length > LONGEST_LETTER) {
    toast('信不能超过 300 字');
    return;
  }
  const send = () => apiPost('letters', { text }).then(() => null);
  try {
    await sendOnce({ text, send, look: askForSent });
  } catch (error) {
    const code = codeOf(error);
    if (code === 'minor_blocked') state.letters.minorBlocked = true;
    if (code === 'letter_blocked') void loadLetterRestriction();
    throw error;
  }
  state.letters.minorBlocked = false;
  forgetSent('letter', text);
  toast('信已寄出');
  popCheck();
  void loadLetters();
});

async function askForSent(): Promise<SentLetter[]> {
  const { mine } = await apiGet('letters/bundle');
  return lettersOf(record(mine), readSent);
}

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
    await apiPost('letters/reply', { letterId, text });
  } catch (error) {
    const code = codeOf(error);
    if (code === 'already_replied') {
      for (const one of letters.inbox) if (one.id === letterId) one.replied = true;
      closeReply(letterId);
      // What was answered then should stand below it.
      void loadLetters();
    }
    if (code === 'letter_reply_blocked') void loadLetterRestriction();
    throw error;
  }
  closeReply(letterId);
  forgetSent(replyPlace(letterId), text);
  toast('回复已发送');
  void loadLetters();
});

/** The member may have opened the box of another letter meanwhile. */
function closeReply(letterId: string): void {
  if (state.letters.replying === letterId) state.letters.replying = null;
}
