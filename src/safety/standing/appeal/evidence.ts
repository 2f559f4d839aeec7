import { API } from '../../../core/api';
import { chooseFile } from '../../../core/files/choose-file';
import { jpegAddress } from '../../../core/files/compress-image';
import { byId, closest } from '../../../core/markup/dom';
import { attr, html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import { mediaUrl } from '../../../core/markup/media-address';
import { paint } from '../../../core/markup/paint';
import type { AppealKind } from '../../../core/records';
import { isKind } from '../../../media/pick/file-kinds';
import { appealDraft, keepAppealDraft } from './draft';

interface Shown {
  /** The address of the picture on this page; empty without one. */
  preview: string;
  words: string;
  isUploading?: boolean;
}

const NONE: Shown = { preview: '', words: '未选择图片' };
const UPLOADED = '图片已上传';
const FAILED = '上传失败，请重试';
const HEAVIEST = 8 * 1024 * 1024;
const LONGEST = 1280;

/**
 * Lets the member add one picture to an appeal. It is on the server before the appeal is sent. The form that was
 * closed just before may still be fading, with a place of the same name.
 */
export function bindAppealEvidenceUpload(kind: AppealKind, form: HTMLElement): void {
  const box = form.querySelector<HTMLElement>('#secAppealPicture');
  if (!box) return;
  const { picture } = appealDraft(kind);
  let shown = picture ? { preview: mediaUrl(picture), words: UPLOADED } : NONE;
  let turn = 0;
  const show = (next: Shown): void => {
    shown = next;
    paint(box, pictureHTML(next));
  };

  const take = async (file: File): Promise<void> => {
    const mine = ++turn;
    // What is seen is what goes out with the appeal.
    keepAppealDraft(kind, { picture: '' });
    show({ ...NONE, words: '正在上传…', isUploading: true });
    const preview = await addressOf(file).catch(() => '');
    if (mine !== turn) return;
    if (!preview) {
      show({ ...NONE, words: '图片读取失败，请换一张' });
      return;
    }
    show({ preview, words: '正在上传…', isUploading: true });
    const { url, words } = await upload(preview);
    // Another picture was chosen meanwhile, or this one is no longer wanted.
    if (mine !== turn || !box.isConnected) return;
    keepAppealDraft(kind, { picture: url });
    show({ preview: url && preview, words });
  };

  box.addEventListener('click', async ({ target }) => {
    if (closest(target, '.sec-drop')) {
      turn++;
      keepAppealDraft(kind, { picture: '' });
      show(NONE);
      return;
    }
    const file = closest(target, '#secAppealFile') && (await chooseFile('image/*'));
    if (!file) return;
    if (!isKind('picture', file)) show({ ...shown, words: '请选择图片文件' });
    else if (file.size > HEAVIEST) show({ ...shown, words: '图片超过 8MB，请压缩后重试' });
    else await take(file);
  });
  show(shown);
}

export function isUploadingEvidence(): boolean {
  return byId('secAppealFileState')?.dataset.uploading === '1';
}

function pictureHTML({ preview, words, isUploading }: Shown): Markup {
  return html`
    <button type="button" id="secAppealFile">
      <span id="secAppealPreview"${attr('class', preview && 'has-img')}>${
        preview ? html`<img src="${preview}" alt="申诉图片预览">` : icon('image')
      }</span>
      <span><b>上传图片</b><small id="secAppealFileState" role="status"${attr('class', words === UPLOADED && 'ok')}${attr('data-uploading', isUploading && '1')}>${words}</small></span>
    </button>
    ${preview && html`<button type="button" class="icon-btn sec-drop" aria-label="移除图片">${icon('close')}</button>`}`;
}

/** A picture of a usual size stays as it is; a larger one becomes a smaller JPEG. */
async function addressOf(file: File): Promise<string> {
  const picture = await createImageBitmap(file);
  const isLarge = Math.max(picture.width, picture.height) > LONGEST;
  picture.close();
  const smaller = isLarge && jpegAddress(file, { longest: LONGEST, quality: 0.82, isRead: true });
  return (await Promise.resolve(smaller).catch(() => null)) || URL.createObjectURL(file);
}

async function upload(address: string): Promise<{ url: string; words: string }> {
  try {
    const { url } = await API.uploadImage(address);
    return { url, words: url ? UPLOADED : FAILED };
  } catch (error) {
    return { url: '', words: (error instanceof Error && error.message) || FAILED };
  }
}
