import { API } from '../../core/api';
import { flag, listOf, record, text, texts } from '../../core/base/read';
import { dayKey } from '../../core/base/time';
import { isProtected } from '../../safety/minor/gate';
import { needsName } from '../coins/wallet';
import { drawn, hutSeed } from '../day/days';
import { countList } from '../kitchen/inventory';
import { hungryFor } from '../kitchen/meal-times';
import { readHutMessage } from '../state/read-hut';
import type { Pane } from '../state/record';
import { repaintHut } from '../state/repaint';
import { ensure } from '../state/state';
import { save } from '../state/sync';
import lines from '../texts/meals.json';
import { chatContext } from './context';
import { addMessage, isInNeed, timeOfNext } from './messages';
import { recallPurchase } from './purchase';
import { askStatus, isUsable, NO_SERVER, talkDay } from './status';
import { chatUi } from './ui';
import { takeTalk } from './unanswered';

/** The talk begins once she knows whom she talks to: her first words stay for good. */
export function beginTalk(): void {
  const chat = chatUi();
  if (ensure().pane !== 'chat' || needsName() || chat.isLoaded || chat.loading) return;
  void loadChat();
}

/** Fetches what may be said today, and what was said so far. */
export async function loadChat(): Promise<void> {
  const chat = chatUi();
  // An answer on its way would come twice: with the talk, and by itself.
  if (chat.loading || chat.sending) return;
  chat.isLoaded = true;
  if (!API.isRemote()) {
    Object.assign(chat, { status: NO_SERVER, error: '' });
    repaintHut();
    return;
  }
  Object.assign(chat, { loading: true, error: '' });
  repaintHut();
  try {
    const [status, talk] = await Promise.all([askStatus(), API.aiHistory()]);
    if (chatUi() !== chat) return;
    chat.status = status;
    takeTalk(listOf(record(talk).messages, readHutMessage));
  } catch (error) {
    chat.error = (error instanceof Error && error.message) || '连不上微聊，等会儿再试';
  }
  if (chatUi() !== chat) return;
  chat.loading = false;
  maybeHungerChat();
  save();
  repaintHut();
  if (chat.error) return;
  void recallPurchase();
  void maybeProactive();
}

/** The status alone, for the pages around the talk. */
export async function loadStatusOnly(): Promise<void> {
  const chat = chatUi();
  if (!API.isRemote()) chat.status = NO_SERVER;
  else {
    try {
      chat.status = await askStatus();
    } catch {
      // The talk, perhaps opened meanwhile, asks by itself and says what is wrong.
    }
  }
  if (chatUi() !== chat) return;
  repaintHut();
  void recallPurchase();
}

const TELL_STATUS: readonly Pane[] = ['chat', 'chatlist', 'aiinfo'];

/** Who used up a day's words and comes back to the same page in the morning may talk again. */
export function renewStatus(): void {
  const { status, loading, sending } = chatUi();
  const isOld = status !== null && status.day !== talkDay();
  if (isOld && !loading && !sending && TELL_STATUS.includes(ensure().pane)) void loadStatusOnly();
}

const HUNGRY_AFTER = 120;

/** Once a day she tells that she has found nothing to eat, but never somebody who has said worse. */
function maybeHungerChat(): void {
  const hut = ensure();
  const today = dayKey();
  const isFed = countList(hut.fridge) > 0 || !hungryFor(hut, HUNGRY_AFTER);
  if (hut.hungerChatDay === today || isFed || isInNeed()) return;
  const line = drawn(`${today}|hungrychat|${hutSeed(hut)}`, lines.hungerChat) ?? '';
  addMessage({ r: 'a', text: line, parts: [line], ts: timeOfNext(), local: true });
  hut.hungerChatDay = today;
}

/** Once in a run of the app she may speak first. Protected members get no words of a machine. */
async function maybeProactive(): Promise<void> {
  const chat = chatUi();
  if (chat.proactiveChecked || isProtected()) return;
  chat.proactiveChecked = true;
  if (!isUsable(chat.status)) return;
  const reply = record(await API.aiProactive(chatContext()).catch(() => null));
  const parts = texts(reply.parts);
  if (chatUi() !== chat || flag(reply.skipped) || !parts.length) return;
  addMessage({ r: 'a', text: text(reply.reply), parts, ts: timeOfNext(), proactive: true });
  save();
  repaintHut();
}
