import { offers, tell } from '../../core/base/native';
import { WEB } from '../../core/base/settings';
import { toast } from '../../shell/frame/toast';
import { copyText } from '../../shell/phone/copy';
import { download } from '../../shell/phone/download';
import { ui } from '../../shell/state/ui';
import { inviteCode, makePoster, type PosterKind } from './make-poster';

/** Drawing holds the page up for a moment: the member reads what happens before it begins. */
const AFTER_WORDS = 40;

const ANNOUNCED: Readonly<Record<PosterKind, string>> = {
  invite: '正在生成迎新邀请图…',
  score: '正在生成安全分分享图…',
  app: '正在生成推荐 App 宣传图…',
};

export function askForPoster(kind: PosterKind): void {
  if (ui.posterBusy && kind !== 'score') return;
  ui.posterBusy = true;
  toast(ANNOUNCED[kind]);
  setTimeout(async () => {
    await makePoster(kind);
    ui.posterBusy = false;
  }, AFTER_WORDS);
}

const FILES: Readonly<Record<PosterKind, string>> = {
  invite: '岚汐-迎新邀请图.png',
  score: '岚汐-安全分.png',
  app: '岚汐-推荐App.png',
};

/** Into the phone's gallery, or as a download of the browser. */
export function savePoster(): void {
  const { posterData, posterKind = 'invite' } = ui;
  if (!posterData) {
    toast('图片还没生成好，请稍等');
    return;
  }
  if (offers('saveImage')) {
    if (!tell('saveImage', posterData)) toast('保存失败');
    return;
  }
  download(posterData, FILES[posterKind]);
  toast('已保存图片');
}

export function copyPosterLink(): void {
  const code = ui.posterKind === 'invite' && inviteCode();
  copyText(code ? `${WEB}/?invite=${encodeURIComponent(code)}` : WEB);
}
