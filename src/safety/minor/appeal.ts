import { html } from '../../core/markup/html';
import { openDialog } from '../../shell/frame/dialog';
import { objectionPlace } from '../../shell/frame/objection';
import { toast } from '../../shell/frame/toast';
import { sendWords, wordsIn } from '../../shell/words/words';
import { type Protection, protection } from './record';
import { decide, hasAgreed } from './sync';

export const MOST_APPEALS = 2;
const SHORTEST = 10;
const LONGEST = 300;

/** Where the words of an appeal wait until somebody has received them. */
const PLACE = 'minor appeal';

/** The way out that a forced protection shows instead of asking for a PIN. */
export function forcedNotice(): void {
  openDialog({
    title: '该账号已被平台强制开启未成年人保护',
    html: html`
      <p class="dialog-desc">您已被平台认证为未成年人。根据相关规定，未成年人需在监护人知情并同意的情况下使用本产品，未满 14 周岁的未成年人应该开启未成年人保护。该模式由平台依据国家规定强制开启，不能自行退出，也不能通过保护密码退出。</p>
      <p class="hint">如认为存在误判，可提交申诉。每个账号最多可申诉两次。也可联系官方团队，或在官方 QQ 群反馈。</p>`,
    okText: '去申诉',
    cancelText: '我知道了',
    afterClose: appeal,
  });
}

export function appeal(): void {
  const refusal = appealRefusal();
  if (refusal) {
    toast(refusal);
    return;
  }
  openDialog({
    title: '提交未成年人保护申诉',
    html: html`
      <p class="dialog-desc">请说明你认为被误判为未成年人的原因。每个账号最多可申诉两次，请一次写清楚。</p>
      <label class="field">
        <span class="field-label">申诉说明 · 10—300 字</span>
        <textarea id="minorAppeal" class="dialog-input" rows="4" maxlength="${LONGEST}" autocomplete="off"
          placeholder="例如：本人已成年，账号日常由本人使用，未出现未成年人使用情形，请复核。">${wordsIn(PLACE)}</textarea>
      </label>
      ${objectionPlace()}
      <p class="hint">提交后由管理员复核，结果会通过站内邮件通知。申诉期间强制模式仍然有效。</p>`,
    className: 'minor-appeal',
    place: PLACE,
    okText: '提交申诉',
    validate: (typed) => (typed.trim().length < SHORTEST ? '申诉说明至少写 10 个字' : undefined),
    onOk: (typed) => sendWords(PLACE, typed.trim(), send(typed.trim())),
    otherwise: '网络连接失败，申诉没有提交成功，请稍后重试',
  });
}

function appealRefusal(): string | undefined {
  const { forced, appealStatus, appealCount } = protection.get();
  if (!forced) return '当前账号不是平台强制模式，无需申诉';
  if (appealStatus === 'pending') return '申诉正在审核，请等待处理结果';
  return appealCount >= MOST_APPEALS ? '已提交过两次申诉，不能再次提交' : undefined;
}

async function send(words: string): Promise<void> {
  // Meanwhile the server may have told of the new count.
  const { appealCount } = protection.get();
  const isPending = ({ appealStatus }: Protection): boolean => appealStatus === 'pending';
  if (!(await hasAgreed('appeal', { text: words }, isPending))) return;
  decide({ appealCount: appealCount + 1, appealStatus: 'pending', canAppeal: false });
  toast('申诉已提交，请等待管理员复核');
}
