/*
 * Sends postcards and hearts, and writes the outcome into `state.messages` without loading the
 * page again. Both go through `ask`, which stops double taps, and `countOnce`, which gets a `look`
 * to find out from the server's newest 30 postcards whether a request has already worked.
 */
import { sameUid } from '../../core/base/identity';
import { type Fields, listOf, number, record, text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { isSecondTap } from '../../shell/frame/second-tap';
import { toast } from '../../shell/frame/toast';
import { countOnce, idsOf, isNew } from '../../shell/page/deed';
import { forgetSent, wordsIn } from '../../shell/words/words';
import { ask } from './ask';
import { readPostcard } from './read-travel';
import { MAX_WORDS, POSTCARD } from './sections/postcards';
import { apiGet, apiPost } from './server';
import { state } from './state';

async function askForPostcards(): Promise<Fields[]> {
  return listOf((await apiGet('/api/travel/messages?limit=30', '')).list, record);
}

export function postMessage(): void {
  const words = wordsIn(POSTCARD)?.trim() ?? '';
  const code = state.postcardRegion;
  if (!words) {
    if (!isSecondTap()) toast('留言内容不能为空');
    return;
  }
  if (words.length > MAX_WORDS) {
    toast(`留言内容不能超过 ${MAX_WORDS} 字`);
    return;
  }
  // An empty region spreads to nothing, so the body then has no `code` at all.
  const body = { text: words, ...(code && { code }) };
  const { uid } = Store.get().me;
  const post = (): Promise<Fields> =>
    countOnce({
      name: `postcard ${words}`,
      send: () => apiPost('/api/travel/message', '发布失败', body),
      // Cards with the same words that are already known, so that an old one is not taken for the
      // new.
      before: async () => idsOf(state.messages.filter((card) => card.text === words)),
      async look(attempt) {
        // Same author, same words and new since the attempt: all three must hold.
        const msg = (await askForPostcards()).find(
          (one) =>
            sameUid(text(one.uid), uid) &&
            one.text === words &&
            isNew({ id: text(one.id), ts: number(one.ts) }, attempt),
        );
        return msg ? { msg } : null;
      },
      unsure: '不确定是否已经发布，请稍后再试',
    });
  void ask('post', post, ({ msg }) => {
    const card = readPostcard(msg);
    // The new card goes on top, and a copy that a refresh brought in meanwhile is removed.
    if (card) state.messages = [card, ...state.messages.filter(({ id }) => id !== card.id)];
    toast('留言已发布');
    // Who has written on meanwhile keeps the next one.
    forgetSent(POSTCARD, words);
    // The region belongs to the words: it is cleared only when no next postcard has been begun.
    if (!wordsIn(POSTCARD)) state.postcardRegion = '';
  });
}

/** The server turns the heart over with every request, so none may reach it twice. */
export function likeMessage(id: string): void {
  // Fixed at the tap, as the state may change before the answer; `look` compares the server's card
  // with this wish.
  const liked = !state.messages.find((card) => card.id === id)?.liked;
  const like = (): Promise<Fields> =>
    countOnce({
      name: `postcard like ${id}`,
      send: () => apiPost('/api/travel/message/like', '操作失败', { id }),
      async look() {
        const card = (await askForPostcards()).find((one) => text(one.id) === id);
        // Null would mean that the heart has not turned; a card outside the list leaves that
        // unknown, so this throws instead.
        if (!card) throw new Error('travel: an older postcard than the list has');
        return card.liked === liked ? card : null;
      },
      unsure: '不确定是否已经点赞，请稍后再试',
    });
  void ask(`like:${id}`, like, ({ likes }) => {
    state.messages = state.messages.map((card) =>
      card.id === id ? { ...card, likes: number(likes), liked } : card,
    );
  });
}
