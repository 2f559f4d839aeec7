import { number } from '../../core/read';
import { toast } from '../../shell/toast';
import { ask } from './ask';
import { readPostcard } from './read-travel';
import { MAX_WORDS } from './sections/postcards';
import { apiPost } from './server';
import { state } from './state';

export function postMessage(): void {
  const { draft } = state;
  const text = draft.text.trim();
  if (!text) {
    toast('留言内容不能为空');
    return;
  }
  if (text.length > MAX_WORDS) {
    toast(`留言内容不能超过 ${MAX_WORDS} 字`);
    return;
  }
  const body = { text, ...(draft.code && { code: draft.code }) };
  void ask(
    'post',
    () => apiPost('/api/travel/message', '发布失败', body),
    ({ msg }) => {
      const card = readPostcard(msg);
      if (card) state.messages = [card, ...state.messages];
      toast('留言已发布');
      // Who has written on meanwhile keeps the next one.
      if (state.draft.text.trim() === text) state.draft = { text: '', code: '' };
    },
  );
}

/** The server decides whether a tap gives a like or takes it back. */
export function likeMessage(id: string): void {
  const send = () => apiPost('/api/travel/message/like', '操作失败', { id });
  void ask(`like:${id}`, send, ({ likes }) => {
    state.messages = state.messages.map((card) =>
      card.id === id ? { ...card, likes: number(likes), liked: !card.liked } : card,
    );
  });
}
