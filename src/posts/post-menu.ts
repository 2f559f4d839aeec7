import { G } from '../core/base/app';
import { sameUid } from '../core/base/identity';
import { cut, notifyText } from '../core/base/text';
import { Store } from '../core/document/store';
import { openSheet } from '../shell/frame/sheet';
import { copyText } from '../shell/phone/copy';
import { ui } from '../shell/state/ui';
import { askToDeletePost } from './delete-post';
import { toggleFav } from './favourites';
import { reportSheet } from './report';
import { copyOf } from './rich-body';

/** What can be done with a post: behind its dots, and when it is held. */
export function openPostMenu(postId: string | null): void {
  const post = Store.findPost(postId);
  if (!post) return;
  const { id, uid, realUid, text } = post;
  const isFavourite = Store.get().me.favs?.includes(id);
  const content = text || (post.video ? '这条帖子是视频内容，后台会同时显示视频。' : '');
  openSheet({
    title: cut(text, 16),
    items: [
      { label: '复制文字', icon: 'copy', onClick: () => copyText(copyOf(post)) },
      {
        label: isFavourite ? '取消收藏' : '收藏',
        icon: 'star',
        onClick: forMembers(() => toggleFav(id)),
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
              reportSheet({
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

/** What the buttons of a comment do not offer. Stickers and pictures are no words. */
export function openCommentMenu(postId: string, ts: number): void {
  const comment = Store.findPost(postId)?.comments.find((one) => one.ts === ts);
  if (!comment) return;
  const words = notifyText(comment.text);
  openSheet({
    title: cut(words, 16),
    items: [{ label: '复制文字', icon: 'copy', onClick: () => copyText(words) }],
  });
}

/** Guests may hold a post, too, and the dispatcher, which asks them to sign in, sees nothing of a menu. */
function forMembers(run: () => void): () => void {
  return () => (ui.guest ? G.askLogin?.() : run());
}
