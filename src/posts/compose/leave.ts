import { stopComposeAudioPreview } from '../../media/post-audio';
import { openDialog } from '../../shell/frame/dialog';
import { toast } from '../../shell/frame/toast';
import { switchTab } from '../../shell/page/navigate';
import { emptyCompose } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { releaseAddress } from '../picked-files';
import { clearComposeDraft, forgetEmptied, isSavingDraft, saveComposeDraft } from './draft';
import { readCompose } from './field';
import { composeHasContent, isGif } from './record';

/** The way out of the composer. What was written goes nowhere unasked. */
export function leaveComposer(): void {
  readCompose();
  if (isSavingDraft()) {
    toast('草稿正在保存，请稍候');
  } else if (!composeHasContent(ui.compose) && !ui.compose.preparing) {
    forgetEmptied();
    empty();
  } else {
    openDialog({
      title: '保存这次编辑吗？',
      desc: '已选择的视频/图片和文字可以留到下次继续发。选择“保存草稿”会在下一次进入发帖页时恢复。',
      okText: '保存草稿',
      cancelText: '不保存',
      onOk: () => void save(),
      onCancel() {
        const { media, video, audio } = ui.compose;
        clearComposeDraft();
        [...media, video, audio].forEach(releaseAddress);
        empty();
      },
    });
  }
}

async function save(): Promise<void> {
  const { compose } = ui;
  if (compose.preparing) {
    toast('图片正在处理，请稍候再保存');
    return;
  }
  // Without room for the draft everything stays as it is: nothing else holds what did not fit.
  if (!(await saveComposeDraft()) || ui.compose !== compose) return;
  empty();
  // GIFs are in the draft by their addresses.
  const { media, video, audio } = compose;
  [...media.filter((entry) => !isGif(entry)), video, audio].forEach(releaseAddress);
}

function empty(): void {
  stopComposeAudioPreview();
  ui.compose = emptyCompose();
  if (ui.view === 'compose') switchTab('community');
}
