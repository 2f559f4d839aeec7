/*
 * Posts, likes and deletes messages of the treehole, and brings state.treehole in line once the
 * server has answered. Posting and liking go through countOnce and give it a way to look in a
 * freshly fetched list for what an attempt has done. The ids posted from this phone are kept apart
 * in ownTh, from which the card decides where to offer deletion.
 */
import { listOf, text } from '../../../core/base/read';
import { isSecondTap } from '../../../shell/frame/second-tap';
import { toast } from '../../../shell/frame/toast';
import { countOnce, idsOf, isNew } from '../../../shell/page/deed';
import { once } from '../../../shell/page/once';
import { isConfirmed } from '../confirm';
import { paint, popCheck } from '../layer';
import { countOf } from '../letters/record';
import { ownEntries } from '../own-entries';
import { apiGet, apiPost } from '../server';
import { state } from '../state';
import { forgetSent, wordsIn } from '../written';
import { readWhisper, type Whisper } from './record';

export const LONGEST_WHISPER = 200;

/** What was posted from this phone. The server shows no author, so only this offers to delete. */
export const ownTh = ownEntries<{ id: string }>({
  key: 'qnl.mental.ownTh',
  most: 50,
  newest: 'first',
  read: (entry) => (text(entry.id) ? { id: text(entry.id) } : null),
});

export const postTreehole = once(async () => {
  // Trimmed before both checks, so spaces alone count as empty and do not use up the 200
  // characters.
  const written = (wordsIn('treehole') ?? '').trim();
  if (!written) {
    if (!isSecondTap()) toast('留言内容不能为空');
    return;
  }
  if (written.length > LONGEST_WHISPER) {
    toast('留言内容不能超过 200 字');
    return;
  }
  const { msg } = await countOnce({
    name: written,
    send: () => apiPost('/api/mental/treehole', { text: written }),
    // Notes the messages with the same words that are already there, so that `look` does not take
    // an older one for the one just sent.
    before: async () => idsOf(state.treehole.filter((one) => one.text === written)),
    async look(attempt) {
      const all = await askForWhispers();
      const found = all.find((one) => one.text === written && isNew(one, attempt));
      return found ? { msg: found } : null;
    },
    unsure: '不确定是否已经发布，请稍后再试',
  });
  // A reply without a readable message leaves the list and the own ids as they were, but the post
  // still counts as done.
  const posted = readWhisper(msg);
  if (posted) {
    // Taking out the same id first keeps the message from standing twice if the list already has
    // it.
    state.treehole = [posted, ...state.treehole.filter(({ id }) => id !== posted.id)];
    ownTh.save(
      [posted, ...ownTh.read().filter(({ id }) => id !== posted.id)].map(({ id }) => ({ id })),
    );
  }
  state.treeholeError = false;
  forgetSent('treehole', written);
  toast('留言已发布');
  popCheck();
});

async function askForWhispers(): Promise<Whisper[]> {
  return listOf((await apiGet('/api/mental/home')).treehole, readWhisper);
}

/** The server turns the heart over with every request, so none may reach it twice. */
export const likeTreehole = once(async (_isMine, id: string) => {
  // The state that this tap is meant to reach, fixed before sending. If the message was not liked
  // this is true, and `look` reports success only once the server shows it as liked too.
  const liked = !state.treehole.find((one) => one.id === id)?.liked;
  const reply = await countOnce({
    name: `treehole like ${id}`,
    send: () => apiPost('/api/mental/treehole/like', { id }),
    async look() {
      const one = (await askForWhispers()).find((whisper) => whisper.id === id);
      if (!one) throw new Error('treehole: the words are gone');
      return one.liked === liked ? { likes: one.likes } : null;
    },
    unsure: '不确定是否已经点赞，请稍后再试',
  });
  const likes = countOf(reply.likes);
  // Searches the current list by id, since it may have been replaced during the request.
  for (const one of state.treehole) if (one.id === id) Object.assign(one, { likes, liked });
});

export function deleteTreehole(id: string): void {
  // The first tap only asks, and the paint below shows the changed label; a confirmed tap deletes.
  if (isConfirmed(`whisper ${id}`)) void deleteNow(id);
  paint();
}

const deleteNow = once(async (_isMine, id: string) => {
  // Comes first, so a refusal leaves both the list and the own ids untouched.
  await apiPost('/api/mental/treehole/delete', { id });
  state.treehole = state.treehole.filter((one) => one.id !== id);
  ownTh.save(ownTh.read().filter((one) => one.id !== id));
  toast('留言已删除');
});
