import { G } from '../core/app';
import { byId, closest } from '../core/dom';
import { sameUid } from '../core/identity';
import { tell } from '../core/native';
import type { Chat, Message, Post } from '../core/records';
import { Store } from '../core/store';
import { cut } from '../core/text';
import { choiceItems, reportItem } from './chat-items';
import { copyText } from './copy';
import { askToDeletePost } from './delete-post';
import { heldMessage } from './hold-mark';
import { render } from './render';
import { openSheet } from './sheet';
import { toast } from './toast';
import { ui } from './ui';

const HOLD_FOR = 480;
/** The phone's menu for copying stays away from these. */
const OWN_MENU = '[data-hold], .bubble, .post-text, .comment-text, .mail-body';
const RECALL_WITHIN = 120_000;

let pressed: HTMLElement | null = null;
let timer = 0;
let opened = false;

/** Opens the menu of what is held still. Any movement means something else: a scroll, a swipe. */
export function bindHold(): void {
  const frame = byId('frame');
  frame?.addEventListener('touchstart', press, { passive: true });
  frame?.addEventListener('touchmove', release, { passive: true });
  frame?.addEventListener('touchend', (event) => {
    release();
    // Lifting the finger would tap whatever item of the menu has come up under it.
    if (opened) event.preventDefault();
    opened = false;
  });
  for (const end of ['touchcancel', 'mouseup', 'mouseleave']) frame?.addEventListener(end, release);
  frame?.addEventListener('mousedown', press);
  frame?.addEventListener('contextmenu', (event) => {
    if (closest(event.target, OWN_MENU)) event.preventDefault();
  });
}

function press({ target }: Event): void {
  release();
  opened = false;
  pressed = closest(target, '[data-hold]');
  if (pressed) timer = window.setTimeout(openForPressed, HOLD_FOR);
}

function release(): void {
  clearTimeout(timer);
  pressed = null;
}

function openForPressed(): void {
  const held = pressed;
  if (!held?.isConnected) return;
  pressed = null;
  opened = true;
  tell('vibrate', 12);
  holdMenu(held);
}

/** The menu of an element that carries a mark of `hold-mark.ts`; none when what it names is gone. */
function holdMenu(element: HTMLElement): void {
  const [kind, id = '', index = '', ...name] = (element.dataset.hold ?? '').split('|');
  if (kind === 'post') openPostMenu(Store.findPost(id));
  if (kind === 'chat') openChatMenu(Store.findChat(id));
  if (kind === 'msg') openMessageMenu(() => findMessage(id, index, name.join('|')));
}

function openChatMenu(chat: Chat | null): void {
  if (!chat) return;
  const { id, name } = chat;
  openSheet({
    title: name,
    items: [
      ...choiceItems(chat, 'bell'),
      { label: '标记已读', icon: 'check', onClick: () => markRead(id) },
      {
        label: '删除对话框',
        icon: 'trash',
        danger: true,
        onClick: () => G.deleteChatConfirm?.(Store.findChat(id) ?? chat),
      },
      reportItem(chat),
    ],
  });
}

function markRead(chatId: string): void {
  const chat = Store.findChat(chatId);
  if (!chat) return;
  chat.unread = 0;
  G.markChatReadNow?.(chatId);
  Store.save();
  render();
  toast('已标记已读');
}

interface Held {
  chat: Chat;
  message: Message;
}

function findMessage(chatId: string, index: string, name: string): Held | null {
  const chat = Store.findChat(chatId);
  const message = chat && heldMessage(chat, index, name);
  return message ? { chat, message } : null;
}

/** Looks the message up anew at the tap: lists move while a menu is open. */
function openMessageMenu(find: () => Held | null): void {
  const held = find();
  if (!held) return;
  const { uid, text, ts } = held.message;
  const isMine = uid === 'me';
  const isOthers = !isMine && uid !== 'sys';
  openSheet({
    title: `${isMine ? '我' : Store.user(uid).name}：${cut(text, 14)}`,
    items: [
      { label: '复制', icon: 'copy', onClick: () => copyText(text) },
      isMine &&
        Date.now() - ts <= RECALL_WITHIN && {
          label: '撤回这条消息',
          icon: 'undo',
          danger: true,
          onClick() {
            const now = find();
            if (now) G.recallMsg?.(now.chat.id, now.message);
          },
        },
      isOthers && {
        label: '举报这条言论',
        icon: 'flag',
        danger: true,
        onClick() {
          const { chat, message } = find() ?? held;
          G.reportSheet?.({
            kind: 'msg',
            targetId: `${chat.id}|${chat.messages.indexOf(message)}`,
            label: cut(text, 16),
            uid,
            content: text,
          });
        },
      },
      isOthers && {
        label: '举报该用户',
        icon: 'shield',
        onClick: () => G.reportUserSheet?.(uid),
      },
    ],
  });
}

/** What can be done with a post. It also opens behind the dots of the post. */
export function openPostMenu(post: Post | null): void {
  if (!post) return;
  const { id, uid, realUid, text } = post;
  const isFavourite = Store.get().me.favs?.includes(id);
  const content = text || (post.video ? '这条帖子是视频内容，后台会同时显示视频。' : '');
  openSheet({
    title: cut(text, 16),
    items: [
      { label: '复制文字', icon: 'copy', onClick: () => copyText(text) },
      {
        label: isFavourite ? '取消收藏' : '收藏',
        icon: 'star',
        onClick: forMembers(() => G.toggleFav?.(id)),
      },
      sameUid(realUid || uid, 'me')
        ? {
            label: '删除帖子',
            icon: 'trash',
            danger: true,
            onClick: forMembers(() => askToDeletePost(id)),
          }
        : {
            label: '举报这条帖子',
            icon: 'flag',
            danger: true,
            onClick: forMembers(() =>
              G.reportSheet?.({
                kind: 'post',
                targetId: id,
                label: cut(text, 14) || (post.video ? '视频帖' : ''),
                uid,
                content,
                hasVideo: Boolean(post.video),
              }),
            ),
          },
    ],
  });
}

/** Guests may hold a post, too, and the dispatcher, which asks them to sign in, sees nothing of a menu. */
function forMembers(run: () => void): () => void {
  return () => (ui.guest ? G.askLogin?.() : run());
}
