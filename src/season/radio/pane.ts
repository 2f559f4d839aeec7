import { byId, closest } from '../../core/markup/dom';
import { html, type Markup } from '../../core/markup/html';
import { endGivingWay } from '../../media/hand-off';
import { isProtected } from '../../safety/minor/gate';
import type { Taps } from '../../shell/frame/layer';
import { toast } from '../../shell/frame/toast';
import { currentTheme } from '../../shell/state/theme';
import { use } from '../controls';
import { close, isOpen, minimise, paint } from '../overlay';
import type { Pane } from '../pane';
import { chatRows } from './chat';
import { leaveHTML, type ReportDraft, reportHTML } from './dialogs';
import { bindLongPress } from './long-press';
import { retryByHand } from './player';
import { type Reported, sendReport } from './reports';
import { radioHTML } from './screen';
import { join, joinListen, resume } from './session';
import { onRadioChange, session } from './state';
import { followingTalk, keepLine, say, talkHTML } from './talk';
import { cancelBatch, chooseSongs, isUploading, progress } from './upload';

/** What lies over the radio on its own screen. */
const over = {
  talk: false,
  leaving: false,
  report: null as ReportDraft | null,
};

function put(change: Partial<typeof over>): void {
  Object.assign(over, change);
  repaint();
}

function repaint(): void {
  if (isOpen()) followingTalk(paint);
}
onRadioChange(repaint);

export const radioTaps = {
  'data-radio': {
    leave: () => (session.state ? put({ leaving: true }) : close()),
    start: joinListen,
    retry: retryByHand,
    upload: chooseSongs,
    'cancel-upload': cancelBatch,
    chat: () => put({ talk: true }),
    listen: () => put({ talk: false }),
  },
  'data-sv-track': () => toast('全服同步播放，不能切歌'),
  'data-exit': { mini: minimise, end: close, stay: () => put({ leaving: false }) },
  'data-reason': (reason) => over.report && put({ report: { ...over.report, reason } }),
  'data-rp': { send: submitReport, cancel: () => put({ report: null }) },
} satisfies Taps;

export const radioPane: Pane = {
  draw: () => html`
    <section class="sv-layer sv-listen on">
      ${radioHTML({ isUploading: isUploading() })}
      ${over.talk && !isProtected() && talkHTML()}
      ${progress && progressHTML(progress)}
      ${over.leaving && leaveHTML()}
      ${over.report && reportHTML(over.report)}
    </section>`,
  bars: () =>
    currentTheme() === 'sonavel'
      ? { status: '#0A3431', darkIcons: false, foot: '#08302E' }
      : { status: '#101B34', darkIcons: false, foot: '#0F1A30' },
  enter(left) {
    left.addEventListener('abort', () =>
      Object.assign(over, { talk: false, leaving: false, report: null }),
    );
    void join();
    const layer = byId('svLayer');
    if (!layer) return;
    layer.addEventListener('pointerdown', touch, { signal: left });
    layer.addEventListener('submit', say, { signal: left });
    layer.addEventListener('input', keepLine, { signal: left });
    bindLongPress(layer, report, left);
  },
  back() {
    if (over.report) put({ report: null });
    else if (over.leaving) put({ leaving: false });
    else if (over.talk) put({ talk: false });
    else return false;
    return true;
  },
  taps: radioTaps,
};

/** Phones begin no sound before they are touched. During a call, only a touch on the bar that offers it begins it. */
function touch({ target }: Event): void {
  if (closest(target, '#svConn')) endGivingWay();
  resume();
}

function progressHTML({ percent, label, side, isGiven }: NonNullable<typeof progress>): Markup {
  return html`
    <div class="sv-upload-prog" id="svUploadProg" role="status">
      <b>${label}</b><span>${side}</span>
      ${!isGiven && html`<button type="button" class="sv-up-cancel"${use('data-radio', 'cancel-upload')}>取消</button>`}
      <span class="sv-track"><i style="width: ${Math.max(0, Math.min(100, percent))}%"></i></span>
    </div>`;
}

function report(held: HTMLElement): void {
  const about = held.dataset.mid === undefined ? reportedSong(held) : reportedLine(held);
  if (about) put({ report: { about, reason: '', isSending: false } });
}

function reportedSong({ dataset }: HTMLElement): Reported | null {
  const track = session.state?.queue[Number(dataset.svTrack)];
  if (!track) return null;
  const { id: targetId, title, uid: targetUid, by } = track;
  const content = `音频：${title}${by && `（${by} 上传）`}`;
  return { kind: 'audio', targetId, title, content, targetUid, by };
}

function reportedLine({ dataset }: HTMLElement): Reported | null {
  const row = chatRows().find(({ key }) => key === dataset.mid);
  if (!row) return null;
  const { key: targetId, text: content, uid: targetUid, name: by } = row;
  return { kind: 'message', targetId, title: '聊天室消息', content, targetUid, by };
}

async function submitReport(): Promise<void> {
  const draft = over.report;
  if (!draft?.reason || draft.isSending) return;
  const sent = { ...draft, isSending: true };
  put({ report: sent });
  toast(await sendReport(sent.about, sent.reason));
  if (over.report === sent) put({ report: null });
}
