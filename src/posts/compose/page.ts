import { Store } from '../../core/document/store';
import { act } from '../../core/markup/act';
import { attr, html, type Markup, NOTHING } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { topics } from '../../core/rules/vocabulary';
import { audioPlayerHTML, fmtVideoTime, videoPlayerHTML } from '../../media/player-markup';
import type { Format } from '../../shell/page/format-text';
import type { Compose } from '../../shell/state/compose';
import { ui } from '../../shell/state/ui';
import { AUDIO_LEVEL, LONGEST_TITLE } from './add-audio';
import { FORMATS } from './format';
import { composeLevel } from './level';
import { mediaGridHTML } from './media-grid';
import { isLive } from './record';

/** Where a post is written. */
export function renderCompose(): Markup {
  const { compose } = ui;
  const level = composeLevel();
  return html`
    <div class="page">
      <header class="nav">
        <button type="button" class="icon-btn"${act('compose-cancel')} aria-label="返回">${icon('back')}</button>
        <h1 class="nav-title nav-mid">发帖</h1>
        <button type="button" class="btn btn-primary small"${act('compose-publish')}>发布</button>
      </header>
      <div class="scroll compose-body">
        <div id="composeText" class="compose-text" contenteditable="true" role="textbox" aria-multiline="true"
          aria-label="正文" data-ph="记录你的二创进度、作品或想法…"></div>
        ${formatBar(level)}
        ${compose.media.some(isLive) && switchRow('动态照片', '开启后保留照片自带的一小段画面和声音，左下角可播放一次', act('toggle-live-photo'), compose.liveOn, '开启或关闭动态照片')}
        ${mediaGridHTML(compose)}
        ${compose.media.length > 0 && switchRow('上传原图', '开启后按 2560px / 95% 画质上传，细节更清楚；关闭则自动压缩节省流量', act('toggle-original'), compose.original, '开启或关闭上传原图')}
        ${videoBlock(compose)}
        ${audioBlock(compose)}
        ${audioButton(compose, level)}
        <h2 class="compose-label">选择话题</h2>
        <div class="chips compose-tags">${offeredTopics(compose).map((topic) => topicChip(topic, compose.tags.includes(topic)))}</div>
        <h2 class="compose-label">谁可以看</h2>
        <div class="vis compose-visibility">${AUDIENCES.map(
          ([value, name, note]) => html`
            <button type="button" class="vis-chip${compose.visibility === value && ' on'}"${act('compose-vis', value)}${attr('aria-pressed', String(compose.visibility === value))}><b>${name}</b>${note}</button>`,
        )}</div>
        ${switchRow('匿名发布', '你的名字和头像不会显示', act('toggle-anon'), compose.anon, '匿名发布')}
        <div class="end"></div>
      </div>
    </div>`;
}

const AUDIENCES = [
  ['public', '所有人可见', '公开到社区'],
  ['followers', '关注的人可见', '我关注的人'],
  ['friends', '互关好友可见', '只有互关'],
] as const;

function topicChip(topic: string, isChosen: boolean): Markup {
  return html`<button type="button" class="chip ${isChosen ? 'active' : 'plain'}"${act('toggle-tag', topic)}${attr('aria-pressed', String(isChosen))}>#${topic}</button>`;
}

/**
 * Only those who speak for the house announce. What an old draft has chosen can be taken back, also when
 * it is offered no longer.
 */
function offeredTopics({ tags }: Compose): string[] {
  const { uid, officialCert, vSub } = Store.get().me;
  const mayAnnounce = uid === 'official' || officialCert || vSub === '官方账号';
  const offered = topics().filter((topic) => topic !== '全部' && (topic !== '公告' || mayAnnounce));
  return [...new Set([...offered, ...tags])];
}

/** A tap anywhere on it counts: who taps the words must not believe that they have chosen. */
function switchRow(
  name: string,
  note: string,
  action: Markup,
  isOn: boolean,
  label: string,
): Markup {
  return html`
    <button type="button" class="compose-row" role="switch" aria-checked="${String(isOn)}" aria-label="${label}"${action}>
      <span><b>${name}</b><small>${note}</small></span><i class="switch${isOn && ' on'}"></i>
    </button>`;
}

const ACTIONS = {
  bold: 'compose-bold',
  italic: 'compose-italic',
  underline: 'compose-underline',
} as const satisfies Record<Format, string>;

/** Its buttons leave the keyboard up and the text marked. */
function formatBar(level: number): Markup {
  const isLocked = level < FORMATS.bold.need;
  const locks = Object.values(FORMATS).map(({ need, name }) => `LV${need} 解锁${name}`);
  return html`
    <div class="rich-bar${isLocked && ' locked'}" data-keep-focus>
      <span>${isLocked ? locks.join(' · ') : '文字格式'}</span>
      ${(Object.keys(FORMATS) as Format[]).map((format) => formatButton(format, level))}
    </div>`;
}

function formatButton(format: Format, level: number): Markup {
  const { need, name, mark } = FORMATS[format];
  const letter = html`<span class="rich-${format}">${mark}</span>`;
  return level < need
    ? html`<button type="button" class="is-locked"${act('rich-locked')}${attr('data-need', need)} aria-label="${name}，LV${need} 解锁">${letter}<i>LV${need}</i></button>`
    : html`<button type="button"${act(ACTIONS[format])} aria-label="${name}">${letter}</button>`;
}

function videoBlock({ video }: Compose): Markup {
  if (!video) return NOTHING;
  const { url, duration, width: w = 0, height: h = 0, fit, name } = video;
  const seconds = Math.round(duration);
  return html`
    <div class="compose-film">
      ${videoPlayerHTML(url, duration, { label: '视频预览', sub: '点击播放', w, h, fit })}
      <div class="compose-held">
        <div>
          <b>视频已就绪${seconds > 0 && ` · ${seconds} 秒`}</b>
          <small>${name.slice(0, 40) || '发布时自动上传'} · 单帖最多 1 个视频</small>
          <small>画面比例 ${w && h ? `${w}×${h}` : '识别中'}</small>
        </div>
        ${removeButton(act('rm-video'), '移除视频')}
      </div>
      <button type="button" class="btn small ghost"${act('toggle-video-fit')}>${fit === 'cover' ? '已填满画面（裁掉黑边）' : '按原始比例显示'}</button>
    </div>`;
}

function audioBlock({ audio }: Compose): Markup {
  if (!audio) return NOTHING;
  const { url, duration, title, name } = audio;
  return html`
    <div class="compose-song">
      ${url ? audioPlayerHTML(url, duration, { title: title || '音频预览', compose: true }) : html`<p>音频上传中…</p>`}
      <label class="field">
        <span class="field-label">音频名称</span>
        <input id="composeAudioTitle" class="input" maxlength="${LONGEST_TITLE}" autocomplete="off" enterkeyhint="done"
          placeholder="给这段音频起个名字" value="${title}">
      </label>
      <div class="compose-held">
        <div>
          <b>音频已就绪${duration > 0 && ` · ${fmtVideoTime(duration)}`}</b>
          <small>${name.slice(0, 40) || '发布时自动上传'} · 最长 6 分钟</small>
        </div>
        ${removeButton(act('rm-audio'), '移除音频')}
      </div>
    </div>`;
}

function removeButton(action: Markup, label: string): Markup {
  return html`<button type="button" class="icon-btn"${action} aria-label="${label}">${icon('close')}</button>`;
}

function audioButton({ video, audio }: Compose, level: number): Markup {
  if (level < AUDIO_LEVEL) {
    return html`<div class="compose-row compose-line is-locked">${icon('music')}<span>LV4 解锁发帖音频</span></div>`;
  }
  if (video) return NOTHING;
  return html`
    <button type="button" class="row compose-line"${act('add-audio')}>
      ${icon('music')}<span class="row-main"><b>${audio ? '更换音频' : '选择音频'}</b><small>MP3 / M4A / AAC / WAV / OGG / FLAC · 最长 6 分钟</small></span>${icon('chevronRight', 'chev')}
    </button>`;
}
