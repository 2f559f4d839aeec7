import { API } from '../../../core/api';
import { type Fields, listOf, number } from '../../../core/base/read';
import { Store } from '../../../core/document/store';
import { readPost } from '../../../core/readers/read-post';
import type { Post } from '../../../core/records';
import { isFlowered, isMine } from '../../../posts/post-state';
import { openSheet } from '../../../shell/frame/sheet';
import { toast } from '../../../shell/frame/toast';
import { render } from '../../../shell/page/render';
import { clientId, deal } from './deal';
import { flowersIcon } from './drawings';
import { celebrate } from './effects';
import { askWallet, flowerBalance, noteBalance } from './wallet';

const GONE = '这条帖子不存在或已被删除';
const TOO_FEW = '小花不够，先去完成每日任务吧';

/** Asks how many flowers a post is to get. */
export function openFlowerTip(postId: string): void {
  const post = Store.findPost(postId);
  const objection = !post
    ? GONE
    : isMine(post)
      ? '不能给自己的帖子送花'
      : isFlowered(post)
        ? '你已经给这条帖子送过小花了，不能重复投'
        : flowerBalance() < 1 && TOO_FEW;
  if (!post || objection) {
    toast(objection);
    return;
  }
  openSheet({
    title: `给「${post.name || '这条帖子'}」送小花（当前 ${flowerBalance()} 朵）`,
    className: 'fl-give',
    items: [1, 2].map((amount) => ({
      label: `投 ${amount} 朵小花`,
      icon: flowersIcon(amount),
      onClick: () => void flowerTip(postId, amount),
    })),
  });
}

async function flowerTip(postId: string, amount: number): Promise<void> {
  const post = Store.findPost(postId);
  const before = flowerBalance();
  if (!post || before < amount) {
    toast(post ? TOO_FEW : GONE);
    return;
  }
  const done = (reply: Fields, isTold: boolean): void => {
    noteBalance(reply.flowersBalance);
    notePost(Store.findPost(postId), number(reply.flowers), amount, isTold);
    Store.save();
    toast(`已投 ${amount} 朵小花，送出后不可撤销`);
    celebrate('tip-flower', postId, amount);
  };
  if (!API.isRemote()) {
    done({ flowersBalance: before - amount }, false);
    render();
    return;
  }
  await deal('tip', {
    name: `tip ${postId}`,
    what: String(amount),
    send: () => API.tipFlower(postId, amount, clientId('ft')),
    look: () => findTip(post),
    unsure: '不确定是否已经送出，请稍后再试',
    refused: '送花失败',
    failed: () => '送花失败，请检查网络后重试',
    done: (reply) => done(reply, true),
  });
}

/** The post says who has given it flowers. The balance would not do: they also go elsewhere. */
async function findTip({ id, ts }: Post): Promise<Fields | null> {
  const posts = listOf(await API.posts({ silent: true, before: ts + 1, limit: 3 }), readPost);
  const post = posts.find((one) => one.id === id);
  if (!post) throw new Error('tip: the post did not come');
  if (!isFlowered(post)) return null;
  const { flowers } = await askWallet();
  return { flowersBalance: flowers, flowers: post.flowers };
}

/** The demonstration marks no post, so that it can be tried again. */
function notePost(post: Post | null, total: number, amount: number, isMarked: boolean): void {
  if (!post) return;
  post.flowers = total || (post.flowers ?? 0) + amount;
  if (isMarked) post.tippedByMe = true;
}
