import { API } from '../core/api';
import { listOf, number, record } from '../core/base/read';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { setMarkup } from '../core/markup/dom';
import { type Child, html, type Markup } from '../core/markup/html';
import { readPerson } from '../core/readers/read-person';
import type { Person, Post } from '../core/records';
import { sameAccount } from '../core/server/connection';
import { openDialog } from '../shell/frame/dialog';
import { isCurrentOverlay } from '../shell/frame/overlay';
import { toast, toastError } from '../shell/frame/toast';
import { isFree } from '../shell/frame/when-free';
import { avatarHTML } from '../shell/members/avatar';
import { pageKey } from '../shell/state/page-key';
import { repaintPost } from './repaint-post';

/** Shows who likes a post. The record may hold only the latest, so the server is asked for all. */
export async function openLikers(postId: string): Promise<void> {
  const post = Store.findPost(postId);
  if (!post) {
    toast('帖子已被删除');
    return;
  }
  const { likes, likeUsers: known = [] } = post;
  note(postId, { likeUnread: 0 });
  if (!API.isRemote()) {
    showLikes(known, likes);
    return;
  }

  void API.postLikesSeen(postId);
  const isComplete = known.length > 0 && known.length >= likes;
  const dialog = isComplete ? showLikes(known, likes) : showLikes([], likes, true);
  const page = pageKey();
  const isMine = sameAccount();
  try {
    const reply = record(await API.postLikes(postId));
    if (!isMine()) return;
    const users = listOf(reply.users, readPerson);
    const count = number(reply.likes) || likes;
    note(postId, { likeUsers: users, likes: count });
    refreshLikes(dialog, page, users, count);
  } catch (error) {
    if (!isMine()) return;
    refreshLikes(dialog, page, known, likes);
    toastError(error, '点赞名单加载失败，请稍后重试');
  }
}

function note(postId: string, news: Partial<Post>): void {
  Object.assign(Store.findPost(postId) ?? {}, news);
  Store.save();
  repaintPost(postId);
}

function showLikes(users: readonly Person[], likes: number, isLoading = false): HTMLElement {
  return openDialog({
    title: '赞过这篇帖子的人',
    html: html`<div class="likes-list">${likesBody(users, likes, isLoading)}</div>`,
    okText: '知道了',
    cancelText: '',
  });
}

/** Whoever has closed the dialog before the names came still gets them, unless they have moved on or begun to write. */
function refreshLikes(
  dialog: HTMLElement,
  page: string,
  users: readonly Person[],
  likes: number,
): void {
  const box = dialog.querySelector('.likes-list');
  if (isCurrentOverlay(dialog) && box) setMarkup(box, likesBody(users, likes));
  else if (isFree() && page === pageKey()) showLikes(users, likes);
}

function likesBody(users: readonly Person[], likes: number, isLoading = false): Markup {
  return html`${likersOf(users, likes, isLoading)}<p class="likes-sum">${likes} 个赞</p>`;
}

function likersOf(users: readonly Person[], likes: number, isLoading: boolean): Child {
  if (!users.length) {
    return html`<p class="likes-note">${isLoading ? '正在读取完整点赞名单…' : '暂时没有点赞明细，稍后再来看看。'}</p>`;
  }
  const missing = likes - users.length;
  return [
    users.map(
      (user) => html`
        <button type="button" class="likes-user" ${act('open-user', user.uid)}>
          ${avatarHTML(user, 'sm')}<span>${user.name || '用户'}</span>
        </button>`,
    ),
    missing > 0 && html`<p class="likes-note">另有 ${missing} 位较早的点赞未显示</p>`,
  ];
}
