/*
 * Makes the share picture, lays it over the result and saves it. The picture is held in shown, and
 * shareHTML draws the dialog for as long as it is there. shareCard paints by itself when the
 * picture is ready; after closeShare the caller has to paint.
 */
import { html, type Markup } from '../../core/markup/html';
import { toast } from '../../shell/frame/toast';
import { type SharePicture, savePicture } from '../../shell/phone/share-picture';
import { use } from '../controls';
import { paint } from '../overlay';
import { test } from './questionnaire';
import type { Result } from './score';
import { makeSharePicture } from './share-picture';

/** The picture that lies over the result. */
let shown: SharePicture | null = null;

export async function shareCard({ type }: Result, left: AbortSignal): Promise<void> {
  const picture = await makeSharePicture(type, test.mode).catch(() => null);
  // Once the pane has been left the picture is dropped, or it would lie over the test at the next
  // opening.
  if (left.aborted) return;
  // A failure leaves shown as it was and only tells the member.
  if (picture) shown = picture;
  else toast('图片生成失败，请再试一次');
  paint();
}

/** Closes the picture; false when there was none. */
export function closeShare(): boolean {
  const wasOpen = shown !== null;
  shown = null;
  return wasOpen;
}

export function shareHTML(): Markup | null {
  if (!shown) return null;
  return html`
    <div class="sv-share-mask" role="dialog" aria-label="MBTI 分享图">
      <div class="sv-share-card">
        <img src="${shown.address}" width="1080" height="1440" alt="MBTI 分享图">
        <p>可直接保存到相册，也可以截图分享</p>
        <button type="button" class="btn btn-primary wide"${use('data-share-save')}>保存到相册</button>
        <button type="button" class="btn quiet wide"${use('data-mb', 'back')}>回到结果</button>
      </div>
    </div>`;
}

export function saveShare(): void {
  // Without a picture the tap does nothing.
  if (shown) savePicture(shown, '我的 MBTI 人格澄音');
}
