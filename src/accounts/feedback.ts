import { API } from '../core/api';
import { Store } from '../core/document/store';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { orUnsure } from '../shell/page/deed';
import { render } from '../shell/page/render';
import { sendWords } from '../shell/words/words';

const PLACE = 'feedback';

export function askForFeedback(): void {
  openDialog({
    title: '意见反馈',
    desc: '写下你遇到的问题，或者想要的功能。反馈会同步给官方团队。',
    input: true,
    place: PLACE,
    maxlength: 200,
    placeholder: '比如：发帖时相册选不了',
    okText: '提交',
    validate: (words) => (words.trim() ? undefined : '写点什么再提交'),
    onOk: (words) => submit(words.trim()),
    otherwise: '提交失败',
  });
}

async function submit(words: string): Promise<void> {
  if (!API.isRemote()) {
    const { feedback } = Store.get();
    feedback.push({ text: words, ts: Date.now() });
    Store.save();
    render();
    toast(`已记录，共 ${feedback.length} 条`);
    return;
  }
  const request = orUnsure(API.feedback(words), '网络不稳定，不确定反馈是否已经提交');
  await sendWords(PLACE, words, request);
  toast('已提交，官方团队会看到');
}
