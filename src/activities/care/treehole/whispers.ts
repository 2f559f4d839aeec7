import { listOf, text } from '../../../core/read';
import { once } from '../../../shell/once';
import { toast } from '../../../shell/toast';
import { isConfirmed } from '../confirm';
import { paint, popCheck } from '../layer';
import { countOf } from '../letters/record';
import { sendOnce } from '../lost-answer';
import { ownEntries } from '../own-entries';
import { apiGet, apiPost, errText } from '../server';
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
  const written = (wordsIn('treehole') ?? '').trim();
  if (!written) {
    toast('留言内容不能为空');
    return;
  }
  if (written.length > LONGEST_WHISPER) {
    toast('留言内容不能超过 200 字');
    return;
  }
  const send = () => apiPost('treehole', { text: written }).then(({ msg }) => readWhisper(msg));
  const posted = await sendOnce({ text: written, send, look: askForWhispers });
  if (posted) {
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
  return listOf((await apiGet('home')).treehole, readWhisper);
}

export async function likeTreehole(id: string): Promise<void> {
  try {
    const likes = countOf((await apiPost('treehole/like', { id })).likes);
    for (const one of state.treehole) {
      if (one.id === id) Object.assign(one, { likes, liked: !one.liked });
    }
    paint();
  } catch (error) {
    toast(errText(error));
  }
}

export function deleteTreehole(id: string): void {
  if (isConfirmed(`whisper ${id}`)) void deleteNow(id);
  paint();
}

const deleteNow = once(async (_isMine, id: string) => {
  await apiPost('treehole/delete', { id });
  state.treehole = state.treehole.filter((one) => one.id !== id);
  ownTh.save(ownTh.read().filter((one) => one.id !== id));
  toast('留言已删除');
});
