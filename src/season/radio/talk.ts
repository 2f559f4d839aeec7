import { sameUid } from '../../core/base/identity';
import { Store } from '../../core/document/store';
import { byId } from '../../core/markup/dom';
import { attr, html, list, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { followEnd } from '../../shell/page/scroll';
import { dropWords, setWords, wordsIn } from '../../shell/words/words';
import { seasonAvatar } from '../avatar';
import { use } from '../controls';
import { chatRows, isUnsent, send, timeShort } from './chat';
import { countText } from './screen';
import { current, session } from './state';

const SHOWN = 40;
const BOX = 'svFullChatScroll';

/** The room in which the listeners talk, over the radio. */
export function talkHTML(): Markup {
  const track = current();
  const names = [track?.title || '全服一起听', track?.by].filter(Boolean).join(' · ');
  return html`
    <section class="sv-chat-page" id="svChatPage" role="dialog" aria-modal="true" aria-label="一起聊天室">
      <header class="sv-head">
        <button type="button" class="sv-back" id="svChatPageBack"${use('data-radio', 'listen')} aria-label="返回一起听">${icon('back')}</button>
        <div class="sv-head-tx"><b>一起聊天室</b><small id="svChatPageTrack">${names}</small></div>
        <span class="sv-live"><span><b id="svChatPageOnline">${session.remote ? countText() : '预览'}</b>${session.remote && ' 人'}</span></span>
      </header>
      <p class="sv-chat-tip">长按任意一条消息，可以举报</p>
      <div class="sv-chat-list" id="${BOX}" role="log" data-list="${BOX}">${list(BOX, chatRows().slice(-SHOWN), ({ key }) => key, rowHTML)}</div>
      <form class="sv-chat-foot" id="svChatForm">
        <input id="svChatPageInput" maxlength="80" placeholder="说点什么，大家都在听…" aria-label="说点什么" autocomplete="off" enterkeyhint="send">
        <button type="submit" class="sv-btn main sv-send" id="svChatPageSend" data-keep-focus>发送</button>
      </form>
    </section>`;
}

function rowHTML(row: ReturnType<typeof chatRows>[number]): Markup {
  const isMine = sameUid(row.uid, 'me');
  const name = row.name || '同好';
  // What the phone writes down itself names no picture.
  const photo = row.photo || (isMine ? Store.get().me.photo : '');
  return html`
    <div class="sv-msg ${isMine && 'me'}" data-mid="${row.key}"${attr('data-uid', row.uid)} data-mname="${name}">
      ${seasonAvatar({ name, photo })}
      <div>${!isMine && html`<b>${name}</b>`}<p>${row.text}</p><time>${isUnsent(row) && html`<em>未发送</em> · `}${timeShort(row.ts)}</time></div>
    </div>`;
}

const AT_END = 50;

let watched: HTMLElement | null = null;
let follow: ResizeObserver | null = null;

/** Whoever reads the newest lines goes on doing so; whoever reads older ones is not moved. */
export function followingTalk(paint: () => void): void {
  const before = byId(BOX);
  const isAtEnd = !before || before.scrollHeight - before.scrollTop - before.clientHeight < AT_END;
  paint();
  const box = byId(BOX);
  if (box && isAtEnd) box.scrollTop = box.scrollHeight;
  if (box === watched) return;
  follow?.disconnect();
  watched = box;
  // The keyboard takes half of the list's place.
  follow = box && followEnd(box, AT_END);
  const field = lineField();
  if (field) field.value = wordsIn(LINE) ?? '';
}

/** Under this name half a line waits for whoever listens to something else. */
const LINE = 'radio talk';

function lineField(): HTMLInputElement | null {
  return byId('svChatPageInput', HTMLInputElement);
}

export function keepLine(): void {
  const field = lineField();
  if (field) setWords(LINE, field.value);
}

export function say(event: Event): void {
  event.preventDefault();
  const field = lineField();
  if (!field) return;
  void send(field.value);
  field.value = '';
  dropWords(LINE);
}
