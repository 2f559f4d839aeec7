import { API } from '../core/api';
import { toast, toastError } from '../shell/frame/toast';
import type { Sticker } from './sticker-pool';

/** The phone's own prompt: the sheet stays open beneath it. */
export async function reportSticker({ id, name }: Sticker): Promise<void> {
  const question = `举报表情「${name || '表情'}」\n请填写原因（如：不适宜、侵权、恶心）`;
  const reason = window.prompt(question, '不适宜');
  if (reason === null) return;
  try {
    await API.reportSticker(id, reason);
    toast('举报已提交，管理员会复核');
  } catch (error) {
    toastError(error, '举报失败');
  }
}
