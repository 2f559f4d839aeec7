import { Store } from '../../../core/document/store';
import { html } from '../../../core/markup/html';
import { toast } from '../../../shell/frame/toast';
import {
  drawPicture,
  type SharePicture,
  savePicture as save,
} from '../../../shell/phone/share-picture';
import { use } from '../controls';
import { layer } from '../layer';
import { state, thisStep } from '../state';
import { drawResult, SIZE } from './result-picture';

let shown: SharePicture | null = null;

export async function shareResult(): Promise<void> {
  const { summary } = state.result ?? {};
  if (!summary) return;
  // Whoever has gone on meanwhile is not shown it over another screen.
  const isWanted = thisStep();
  try {
    const day = summary.date.replaceAll('-', '') || '今日';
    const name = `岚汐-挑战答题-${day}.png`;
    const { me } = Store.get();
    shown = await drawPicture(name, SIZE, (paper) => drawResult(paper, summary, me.name));
  } catch {
    if (isWanted()) toast('生成图片失败，请截图分享');
    return;
  }
  if (!isWanted()) return;
  const [width, height] = SIZE;
  state.pictureCard = html`
    <div class="qz-share-mask">
      <div class="qz-card qz-picture" role="dialog" aria-modal="true" aria-label="分享成果">
        <img src="${shown.address}" width="${width}" height="${height}" alt="挑战答题分享图">
        <p>可直接保存到相册，也可以截图分享</p>
        <button type="button" class="btn btn-primary"${use('data-qz', 'save-picture')}>保存到相册</button>
        <button type="button" class="btn quiet"${use('data-qz', 'close-picture')}>回到结果</button>
      </div>
    </div>`;
  layer.paint();
}

export function savePicture(): void {
  if (shown) save(shown, '我的挑战答题成绩');
}

export function closePicture(): void {
  state.pictureCard = null;
  layer.paint();
}
