import { WEB } from '../../core/base/settings';
import { Store } from '../../core/document/store';
import { canvasPicture } from '../../core/files/canvas-picture';
import { act } from '../../core/markup/act';
import { html } from '../../core/markup/html';
import { openDialog } from '../../shell/frame/dialog';
import { endToast, toast } from '../../shell/frame/toast';
import { change, type Ui, ui } from '../../shell/state/ui';
import { APP_SIZE, drawApp } from './app-poster';
import { drawInvite, INVITE_SIZE } from './invite-poster';
import type { Paper } from './paper';
import { drawScore, SCORE_SIZE } from './score-poster';

export type PosterKind = NonNullable<Ui['posterKind']>;

interface Poster {
  size: readonly [width: number, height: number];
  draw(paper: Paper, site: string): void;
  title: string;
  tip: string;
}

const POSTERS: Readonly<Record<PosterKind, Poster>> = {
  invite: {
    size: INVITE_SIZE,
    draw: (paper, site) => drawInvite(paper, Store.get().me.name || '岚汐用户', inviteCode(), site),
    title: '迎新邀请图',
    tip: '1080 × 1440，已带上你的邀请码。发给还没注册的同好，对方下载后填写即可；也可以直接复制邀请链接。',
  },
  score: {
    size: SCORE_SIZE,
    draw: (paper, site) => drawScore(paper, Store.get().me, site),
    title: '我的安全分',
    tip: '1080 × 1640，只带昵称、安全分、等级与账号/设备状态，不含编号、邮箱、手机号或设备型号。可以保存后分享。',
  },
  app: {
    size: APP_SIZE,
    draw: drawApp,
    title: '推荐 App 宣传图',
    tip: '1080 × 1440，不带邀请码。适合发到群聊、动态或推荐给已经在用岚汐的朋友；也可以直接复制官网链接。',
  },
};

export function inviteCode(): string {
  return ui.invite?.code || Store.get().me.inviteCode || '';
}

/** Draws a poster and shows it. Nothing in it is loaded, so nothing can keep it from being saved. */
export async function makePoster(kind: PosterKind): Promise<void> {
  const { size, draw, title, tip } = POSTERS[kind];
  const [width, height] = size;
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width, height });
  const paper = canvas.getContext('2d');
  if (!paper) {
    toast('当前设备不支持生成图片');
    return;
  }
  try {
    draw(paper, new URL(WEB).host);
    const picture = await canvasPicture(canvas, 'image/png').catch(() =>
      canvasPicture(canvas, 'image/jpeg', 0.92),
    );
    change({ posterData: picture, posterKind: kind });
    endToast();
    openDialog({
      title,
      html: html`
        <img class="poster-picture" src="${picture}" width="${width}" height="${height}" alt="岚汐分享图">
        <p class="poster-tip">${tip}</p>
        <div class="poster-acts">
          <button type="button" class="btn btn-primary"${act('poster-save')}>保存图片</button>
          ${kind === 'score' ? html`<button type="button" class="btn"${act('poster-cancel')}>取消</button>` : html`<button type="button" class="btn"${act('poster-copy')}>复制链接</button>`}
        </div>`,
      okText: '关闭',
      cancelText: '',
      className: kind === 'score' ? 'poster-dialog score-poster-dialog' : 'poster-dialog',
    });
  } catch {
    toast('宣传图生成失败，请再点一次');
  } finally {
    canvas.width = 0;
  }
}
