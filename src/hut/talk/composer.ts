import { act } from '../../core/markup/act';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { HELPERS } from '../../shell/phone/call';
import { ensure } from '../state/state';
import { isInNeed } from './messages';
import { type ChatStatus, chatRemaining } from './status';
import { chatUi } from './ui';

const FEW_LEFT = 5;

/** The foot of the talk: where one writes, or why one cannot. */
export function composerHTML(): Markup {
  const { loading, error, status } = chatUi();
  if (loading) return waitHTML('正在看看芷歌在不在');
  if (error) {
    return waitHTML(
      error,
      html`<button type="button" class="btn small"${act('zhiri-chat-retry')}>再试一次</button>`,
    );
  }
  if (!status) return waitHTML('正在连接微聊');
  const lock = lockOf(status);
  if (lock) return chatLockHTML(...lock);
  return chatRemaining(status) ? writeHTML(status) : usedUpHTML(status);
}

/** Many who write 累得要死 are only tired, and learn where more words are. */
function usedUpHTML({ extra }: ChatStatus): Markup {
  const more = extra.purchasedToday ? '' : '，也可以在小屋设置的「AI 聊天」里加';
  const [line, control] = isInNeed()
    ? [
        `心里难受的话，别一个人扛着，下面的电话现在就能打。次数明天会恢复${more}。`,
        html`${HELPERS.map(([name, number], i) => html`<button type="button" class="btn ${i === 0 && 'btn-primary'}"${act('mental-call', number)}>${name} ${number}</button>`)}`,
      ]
    : [
        '明天会恢复。也可以用 30 金币加 15 次，只限今天使用。',
        buyButton('30 金币加 15 次', 'btn btn-primary'),
      ];
  return chatLockHTML('今天的次数聊完了', line, control);
}

function waitHTML(words: string, control?: Markup): Markup {
  return html`<div class="bar-foot zhiri-wait" role="status">${words}${control}</div>`;
}

const APPEAL = '你可以联系官方团队了解当前状态。';

function lockOf(status: ChatStatus): [reason: string, line: string] | null {
  const { enabled, configured, restricted, eligible, reason } = status;
  if (!enabled) return [reason || '芷歌还在准备中', '等芷歌准备好，会在这里等你'];
  if (!configured) return [reason || '聊天服务还没配置好', '不是你的问题，是这边还没接好'];
  if (restricted) {
    return [reason || '由于你的言行触发系统限制', '限制结束后会恢复；有疑问可以联系官方团队'];
  }
  return eligible ? null : [noAccess(status), APPEAL];
}

export function noAccess(status: ChatStatus | null): string {
  return status?.reason || '微聊已经向全部用户开放';
}

function chatLockHTML(reason: string, line: string, control?: Markup): Markup {
  return html`
    <div class="bar-foot zhiri-lock-bar">
      <i class="glyph zhiri-sign">聊</i><span class="row-main"><b>${reason}</b><small>${line}</small></span>
      <footer><button type="button" class="btn"${act('zhiri-phone')}>先回手机</button>${control}</footer>
    </div>`;
}

export function buyButton(words: string, cls: string): Markup {
  const isBought = chatUi().status?.extra.purchasedToday ?? false;
  return html`<button type="button" class="${cls}"${act('zhiri-chat-buy')}${attr('disabled', isBought)}>${isBought ? '今天已经购买过一次了' : words}</button>`;
}

function writeHTML(status: ChatStatus): Markup {
  const { chatImg, chatSearch } = ensure();
  const { sending } = chatUi();
  const left = chatRemaining(status);
  return html`
    <div class="bar-foot zhiri-say">
      ${
        chatImg &&
        html`<div class="cm-draft"><div class="cm-draft-item"><img src="${chatImg}" alt="待发送的图片"><button type="button"${act('zhiri-chat-image-clear')} aria-label="不发这张图片">×</button></div></div>`
      }
      <div class="composer">
        <button type="button" class="zhiri-net ${chatSearch && 'on'}"${act('zhiri-chat-search')} aria-label="联网查资料" aria-pressed="${String(chatSearch)}">联</button>
        <button type="button" class="icon-btn"${act('zhiri-chat-image')} aria-label="发送图片">${icon('plus')}</button>
        <textarea id="zhiriChatInput" rows="1" maxlength="500" placeholder="和芷歌说点什么" aria-label="和芷歌说点什么"></textarea>
        <button type="button" class="send" data-keep-focus${act('zhiri-chat-send')}${attr('disabled', sending)}>${sending ? '等她一下' : '发送'}</button>
      </div>
      <p>今天还能聊 ${left} 次 · ${chatSearch ? '联网已开' : '联网已关'} · 内容由模型生成${left <= FEW_LEFT && !isInNeed() && html`<button type="button"${act('zhiri-chat-buy')}${attr('disabled', status.extra.purchasedToday)}>30 金币<b>+15 次</b></button>`}</p>
    </div>`;
}
