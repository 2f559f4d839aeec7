import { number } from '../../core/base/read';
import { attr, html, list, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { isSounding } from '../../media/audio-state';
import { mustRadioWait } from '../../media/hand-off';
import { isProtected } from '../../safety/minor/gate';
import { use } from '../controls';
import { fmt } from '../numbers';
import { chatRows } from './chat';
import { audio, deck } from './deck';
import { barOf } from './situations';
import { current, serverNowPos, session } from './state';
import type { Track } from './track';

export function radioHTML({ isUploading }: { isUploading: boolean }): Markup {
  const track = current();
  // Under protection the radio only plays.
  const minor = isProtected();
  return html`
    <header class="sv-head">
      <button type="button" class="sv-back"${use('data-radio', 'leave')} aria-label="返回">${icon('back')}</button>
      <div class="sv-head-tx"><b>全服一起听</b><small>同一首歌，同一个进度</small></div>
      <span class="sv-live"><span><b id="svListeners">${isPreview() ? '预览' : countText()}</b>${!isPreview() && ' 人在听'}</span></span>
    </header>
    <div class="sv-body">
      ${recordHTML()}
      <div class="sv-now">
        <small>NOW PLAYING · SONAVEL RADIO</small>
        <h2 id="svTrackTitle">${track ? track.title || '未命名音频' : '正在连接全服曲库…'}</h2>
        <p id="svTrackBy">${track && `${track.by || '同好上传'} · `}${isPreview() ? '本机预览' : '全服同步'}</p>
      </div>
      ${timeHTML(track)}
      <div class="sv-retry"><button type="button" class="sv-btn main" id="svRetry"${use('data-radio', 'retry')}${attr('hidden', deck.song !== 'failed')}>重新加载这首</button></div>
      ${barHTML()}
      <div class="sv-queue-head">
        <b>接下来的歌<span id="svQueueCount">${queueCount()}</span></b>
        ${
          minor
            ? html`<small>未成年人模式 · 点歌已关闭</small>`
            : html`<button type="button" class="sv-btn ${isUploading && 'busy'}" id="svUploadBtn"${use('data-radio', 'upload')}>${icon('upload')}点一首</button>`
        }
      </div>
      ${queueHTML()}
      ${minor ? html`<p class="sv-quiet">未成年人模式已开启，聊天室暂不开放。可以安心听完这一首。</p>` : chatEntry()}
    </div>`;
}

/** The phone plays by itself. Nobody can say so before the server was asked. */
function isPreview(): boolean {
  return session.state !== null && !session.remote;
}

/** A full reply without listeners has not counted them. */
export function countText(): string {
  return String(session.state?.listeners ?? '—');
}

function recordHTML(): Markup {
  const isTurning = (session.state?.playing ?? true) && !mustRadioWait();
  return html`
    <div class="sv-vinyl ${isTurning ? 'spin' : 'paused'}" id="svVinyl" aria-hidden="true">
      <i class="sv-ring"></i><i class="sv-ring"></i><i class="sv-ring"></i>
      <i class="sv-disc"><b>澄</b></i><i class="sv-shine"></i><span class="sv-pin"></span>
    </div>`;
}

/** What is heard, once it is heard: the server may be ahead of a song that still loads. */
function timeHTML(track: Track | null): Markup {
  const duration = track?.duration ?? 0;
  const player = audio();
  const isMoving = session.state?.playing && isSounding(player) && number(player?.currentTime) > 0;
  const at = Math.max(0, isMoving ? number(player?.currentTime) : serverNowPos());
  const shown = duration ? Math.min(duration, at) : at;
  const filled = duration ? Math.min(100, (shown / duration) * 100).toFixed(1) : 0;
  return html`
    <div class="sv-time">
      <span id="svTimeNow">${fmt(shown)}</span>
      <span class="sv-track"><i id="svRange" style="width: ${filled}%"></i></span>
      <span id="svTimeAll">${duration ? fmt(duration) : '正在缓冲'}</span>
    </div>`;
}

function barHTML(): Markup {
  const { look, words, button, waits } = barOf(session.situation);
  return html`
    <div class="sv-conn ${look}" id="svConn" role="status">
      <i class="sv-dot"></i><span id="svConnText">${words[session.remote ? 0 : 1]}</span>
      ${button && html`<button type="button" class="sv-btn ${!waits && 'main'}" id="svAutoplay"${use('data-radio', 'start')}${attr('disabled', waits)}>${button}</button>`}
    </div>`;
}

function queueCount(): string {
  const count = session.state?.queue.length ?? 0;
  return count ? ` · ${count} 首` : '';
}

/** Nobody swipes through thousands of songs. Whoever has just added one finds it at the end. */
const COMING = 100;
const ADDED_LAST = 20;

/** The song that plays, then the others in the order in which they come. */
function queueHTML(): Markup {
  const { queue = [], index = 0 } = session.state ?? {};
  if (session.state && !queue.length) {
    return html`
      <div class="sv-queue" id="svQueue">
        <p class="sv-none">队列里还没有下一首<small>点右上角「点一首」加入全服歌单</small></p>
      </div>`;
  }
  const order = queue
    .map((_, i) => (index + i) % queue.length)
    .filter((_, i) => i < COMING || i >= queue.length - ADDED_LAST);
  const chips = list(
    'svQueue',
    order,
    (place) => queue[place]?.id || String(place),
    (place, i) => chip(queue[place], place, i === 0),
  );
  return html`<div class="sv-queue" id="svQueue" data-list="svQueue">${chips}</div>`;
}

const BARS = html`<span class="sv-bars" aria-hidden="true"><i></i><i></i><i></i></span>`;

function chip(track: Track | undefined, place: number, isOn: boolean): Markup {
  return html`
    <button type="button" class="sv-qchip ${isOn && 'on'}"${use('data-sv-track', place)}>
      <small>${isOn ? html`${BARS}正在播` : '下一首'}</small><b>${track?.title || '未命名'}</b><em>${track?.by || '同好'}</em>
    </button>`;
}

function talkersText(): string {
  if (!session.state) return '消息同步中';
  return isPreview() ? '本机预览' : `${session.state.listeners ?? 0} 人在听`;
}

function chatEntry(): Markup {
  return html`
    <button type="button" class="sv-chat-entry" id="svChatEntry"${use('data-radio', 'chat')}>
      <span class="sv-chat-top">一起聊天室<i class="sv-dot"></i><small id="svChatOnline">${talkersText()}</small><em>进入 ›</em></span>
      <span id="svChatPreview">${chatRows()
        .slice(-2)
        .map(({ name, text }) => html`<span><b>${name || '同好'}</b>${text}</span>`)}</span>
    </button>`;
}
