import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { longList } from '../../shell/page/long-list';
import { button } from './card';
import { carryOut } from './carry-out';
import { cardHeight, emptyHTML } from './lists';
import type { ConsoleModel } from './model';
import type { Track } from './overview';
import { adminListenReportCardHTML } from './report-card';

export function listenTab(model: ConsoleModel): Markup {
  const { listenReports } = model;
  return html`
    ${queuePanel(model)}
    ${
      listenReports.length
        ? html`<div class="adm-list" data-list="adm-listen">${longList('adm-listen', listenReports, ({ id }) => id, adminListenReportCardHTML, cardHeight())}</div>`
        : emptyHTML('一起听目前没有举报')
    }`;
}

function queuePanel({ listenQueue, listenIndex }: ConsoleModel): Markup {
  return html`
    <h2 class="adm-h">当前播放队列 · ${listenQueue.length} 首<small>改动立即同步到全服，不用等下一轮</small></h2>
    ${
      listenQueue.length
        ? html`<div class="adm-list">${listenQueue.map((track, i) => trackRow(track, i, i === listenIndex))}</div>`
        : emptyHTML('播放队列为空')
    }
    <div class="adm-form">
      ${field('admTrackTitle', 40, '歌曲名称，如 清晨的练习曲')}
      ${field('admTrackUrl', 120, '本站音频路径，如 sv-bgm-classic-1.mp3')}
      ${field('admTrackBy', 20, '演唱/来源，默认檀芷歌')}
      <button type="button" class="btn btn-primary wide"${act('admin-track-add')}${attr('disabled', carryOut.isBusy('new track'))}>加入队列</button>
      <p class="hint">只接受本站已有音频：sv-bgm-classic-*.mp3 或 uploads/、audio/ 下的 mp3/m4a/wav。外链一律拒绝，防止盗链和不可控内容。</p>
    </div>`;
}

function trackRow({ id, title, by, url }: Track, position: number, isPlaying: boolean): Markup {
  return html`
    <div class="${isPlaying ? 'adm-track playing' : 'adm-track'}">
      <i>${isPlaying ? '♪' : position + 1}</i>
      <div><b>${title}</b>${[by || '同好', url].filter(Boolean).join(' · ')}</div>
      ${button({ words: '删除', action: 'admin-track-del', id, about: `track ${id}`, danger: true })}
    </div>`;
}

function field(id: string, most: number, hint: string): Markup {
  return html`<input id="${id}" class="input" type="text" autocomplete="off" autocapitalize="off" spellcheck="false"
    maxlength="${most}" placeholder="${hint}" aria-label="${hint}">`;
}
