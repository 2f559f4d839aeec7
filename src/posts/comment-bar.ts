import { type ActionName, act } from '../core/markup/act';
import { attr, html, list, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { mediaUrl } from '../core/markup/media-address';
import type { CommentPicture, PickedSticker } from '../shell/state/compose';
import { ui } from '../shell/state/ui';
import { canAddPicture, draftPictures, draftStickers } from './comment-draft';
import { commentPicture } from './comment-picture';

/** At the foot of a post: whom one answers, what goes with the comment, and the field for it. */
export function commentBarHTML(): Markup {
  const name = ui.replyTo?.name;
  return html`
    <div class="bar-foot">
      ${name && replyStripHTML(name)}
      ${picturesHTML(draftPictures())}
      ${stickersHTML(draftStickers())}
      <div class="cm-bar">
        <button type="button" class="icon-btn"${act('comment-emoji')} aria-label="表情">${icon('smile')}</button>
        <button type="button" class="icon-btn"${act('comment-image')} aria-label="发送图片">${icon('image')}</button>
        <input id="cmInput" maxlength="160" enterkeyhint="send" autocomplete="off"
          placeholder="${name ? `回复 @${name}…` : '友善评论，理性讨论'}">
        <div class="cm-send" data-keep-focus data-list="comment-send">${sendButtonHTML()}</div>
      </div>
    </div>`;
}

/** A list of its own: while a comment is on its way, nothing but this button changes. */
export function sendButtonHTML(): Markup {
  return list(
    'comment-send',
    [Boolean(ui.commentSending || ui.commentUploading)],
    () => 'send',
    (isSending) =>
      html`<button type="button" class="send${isSending && ' sending'}"${act('send-comment')}${attr('disabled', isSending)}>发送</button>`,
  );
}

function replyStripHTML(name: string): Markup {
  return html`
    <div id="replyStrip" class="reply-strip">
      ${icon('comment')}<span>回复 <b id="replyStripName">@${name}</b></span>
      <button type="button"${act('cancel-reply')}>取消</button>
    </div>`;
}

function picturesHTML(pictures: readonly CommentPicture[]): Markup | false {
  return (
    pictures.length > 0 &&
    html`
      <div class="cm-draft cm-draft-pictures">
        ${pictures.map((picture, i) => html`<span class="cm-draft-item">${pictureHTML(picture)}${removeButton('comment-image-remove', i, '移除图片')}</span>`)}
        ${ui.commentUploading && html`<span class="cm-uploading">上传中…</span>`}
        ${canAddPicture() && html`<span class="cm-img-count">${pictures.length}/3</span>`}
      </div>`
  );
}

function pictureHTML(picture: CommentPicture): Markup {
  return typeof picture === 'string'
    ? commentPicture(picture, '待发送图片')
    : commentPicture(picture.url, '待发送图片', true);
}

function stickersHTML(stickers: readonly PickedSticker[]): Markup | false {
  return (
    stickers.length > 0 &&
    html`
      <div class="cm-draft cm-draft-stickers">
        ${stickers.map(({ url, name }, i) => html`<span class="cm-draft-item"><img src="${mediaUrl(url)}" alt="${name || '表情'}">${removeButton('comment-sticker-remove', i, '移除表情')}</span>`)}
        <span class="cm-img-count">待发送表情 ${stickers.length}/3</span>
      </div>`
  );
}

function removeButton(action: ActionName, index: number, label: string): Markup {
  return html`<button type="button"${act(action)}${attr('data-idx', index)} aria-label="${label}">×</button>`;
}
