import { notifyText } from '../core/base/text';
import { ago } from '../core/base/time';
import { act } from '../core/markup/act';
import { emojiHTML } from '../core/markup/emoji';
import { type Child, html, join, type Markup, NOTHING } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import type { LiveEntry, MediaEntry, Post } from '../core/records';
import { audioPlayerHTML, videoPlayerHTML } from '../media/player-markup';
import { held } from '../shell/page/hold';
import { mediaCell } from './media-cell';
import { authorHTML } from './post-author';
import { footHTML, givenFlowersHTML, likersHTML } from './post-response';
import { sendStateHTML } from './post-send-state';
import { isBirthdayPost, type PostStage, stageOf } from './post-state';
import { bodyHTML } from './rich-body';
import { tagName, topicClass } from './topic-class';

export interface CardOptions {
  /** On the post's own page nothing is folded. */
  full?: boolean;
  /** All comments, for the post's own page. Elsewhere the last one stands for them. */
  comments?: Markup;
  /** The whole head leads to the author. */
  clickable?: boolean;
}

/** A post, wherever it stands. */
export function postHTML(post: Post, options: CardOptions = {}): Markup {
  const { full = false, comments, clickable = false } = options;
  const { id, video, audio, media } = post;
  const stage = stageOf(post);
  const isPublic = stage === 'published';
  const isOut = isPublic || stage === 'reviewing';
  const opens = !full && isPublic && act('open-post', id);
  const isLong = !full && (post.text.length > 240 || (post.html?.length ?? 0) > 520);
  const isBirthday = isBirthdayPost(post);

  // A tap beside a player must not open the post: it was meant for the player.
  const opensAnywhere = opens && !video && !audio;
  return html`
    <article class="${classesOf(post, stage, isBirthday)}" data-id="${id}" data-uid="${post.uid}"
      ${held('post', id)}${opensAnywhere && act('open-post')}>
      ${isBirthday && RIBBON}
      ${authorHTML(post, clickable, timeLine(post, stage))}
      ${hasWords(post) && html`<div class="post-body${isLong && ' post-body-fold'}" ${opens}>${bodyHTML(post)}</div>`}
      ${isLong && html`<button type="button" class="post-fold-more" ${act('open-post', id)}>获取全文 ›</button>`}
      ${!isOut && sendStateHTML(post)}
      ${video && videoPlayerHTML(video, post.videoDuration ?? 0, { w: post.videoWidth ?? 0, h: post.videoHeight ?? 0 })}
      ${media.length > 0 && html`<div class="post-pictures" ${opens}>${mediaHTML(media, id, post.live)}</div>`}
      ${audio && audioPlayerHTML(audio, post.audioDuration ?? 0, { title: post.audioTitle || '帖子音频', postId: id })}
      ${tagsHTML(post.tags)}
      ${givenFlowersHTML(post)}
      ${stage === 'reviewing' && REVIEW_TIP}
      ${!full && isOut && lastCommentHTML(post)}
      ${isPublic && [likersHTML(post), footHTML(post)]}
      ${isOut && comments}
    </article>`;
}

function classesOf(post: Post, stage: PostStage, isBirthday: boolean): string {
  return [
    'post',
    isBirthday && 'birthday-post',
    post.fresh && 'fresh',
    stage === 'failed' ? 'send-failed' : stage !== 'published' && stage,
    post.featured && 'featured',
  ]
    .filter(Boolean)
    .join(' ');
}

function hasWords({ text, html }: Post): boolean {
  return Boolean(text || html);
}

const RIBBON = html`
  <div class="post-bday-ribbon">
    <span class="pbr-cake">🎂</span><b>今天生日</b><small>把祝福留在评论区</small><i></i><i></i>
  </div>`;

const REVIEW_TIP = html`
  <div class="post-review-tip">${icon('shield')}<span>已提交审核，通过后会公开并发放经验。审核期间只有你自己能看到。</span></div>`;

const STAGE_NOTES: Readonly<Record<PostStage, Child>> = {
  sending: html`<span class="post-sending">正在发送中</span>`,
  failed: html`<span class="post-reviewing">未发送</span>`,
  reviewing: html`<span class="post-reviewing">审核中</span>`,
  published: null,
};

function timeLine({ ts, tags, featured }: Post, stage: PostStage): Markup {
  const [topic] = tags;
  const parts = [
    ago(ts),
    topic && `#${tagName(topic)}`,
    featured && html`<span class="post-featured">${icon('spark')}精华</span>`,
    STAGE_NOTES[stage],
  ];
  return join(parts.filter(Boolean), ' · ');
}

/** The first three pictures. Each opens the viewer, which shows all. */
function mediaHTML(
  media: readonly MediaEntry[],
  postId: string,
  live?: readonly LiveEntry[],
): Markup {
  if (!media.length) return NOTHING;
  const shown = media.slice(0, 3);
  const size = ['one', 'two', 'three'][shown.length - 1] ?? '';
  return html`<div class="post-media ${size}">${shown.map((entry, i) => mediaCell(entry, i, postId, live))}</div>`;
}

function tagsHTML(tags: readonly string[]): Markup | false {
  const items = tags.map(tagName);
  return (
    items.length > 0 &&
    html`<div class="post-tags">${items.map((tag) => html`<span class="post-tag ${topicClass(tag)}">#${tag}</span>`)}</div>`
  );
}

function lastCommentHTML({ id, comments }: Post): Markup | false {
  const last = comments.at(-1);
  if (!last) return false;
  const { name, replyName, text, image, images } = last;
  const said = notifyText(text) || (image || images?.length ? '[图片]' : '');
  return html`
    <div class="comment-preview"><b>${name}${replyName && ` 回复 @${replyName}`}：</b>${emojiHTML(said)}</div>
    ${comments.length > 1 && html`<button type="button" class="more-cm" ${act('open-post', id)}>查看全部 ${comments.length} 条评论</button>`}`;
}
