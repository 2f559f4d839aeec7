import { sameUid } from '../base/identity';
import type { Post, Report, StoredDocument } from '../records';
import { bringUpToDate } from './bring-up-to-date';
import { save, stored } from './document';

/**
 * There is one record of each post that this phone has met since its start, whether it stands in the
 * feed, in a member's list or on a page of its own. Lists refer to these records; copies from the
 * server only bring them up to date.
 */
const met = new WeakMap<StoredDocument, Map<string, Post>>();

function records(): Map<string, Post> {
  const document = stored();
  const known = met.get(document);
  if (known) return known;
  const posts = new Map(document.posts.map((post) => [post.id, post]));
  met.set(document, posts);
  // The stored text holds a post once for each list.
  for (const owner of [document.me, ...Object.values(document.users)]) {
    if (owner.posts) owner.posts = owner.posts.map((post) => posts.get(post.id) ?? add(post));
  }
  return posts;
}

function add(post: Post): Post {
  records().set(post.id, post);
  return post;
}

/** The records of these posts, which say what the copies say from now on. */
export function keepPosts(copies: readonly Post[]): Post[] {
  return copies.map((copy) => {
    const held = findPost(copy.id);
    return held ? bringUpToDate(held, copy) : add(copy);
  });
}

export function findPost(id: string | null): Post | null {
  if (!id) return null;
  return records().get(id) ?? stored().posts.find((post) => post.id === id) ?? null;
}

/** Every post that this phone knows, in no order. */
export function allPosts(): Set<Post> {
  return new Set([...stored().posts, ...records().values()]);
}

/** Lists that hold it are their owners' to change. */
export function forgetPost(id: string): void {
  records().delete(id);
}

export function forgetPosts(): void {
  met.delete(stored());
}

/** On top of the feed. A copy that this phone was still publishing has arrived then. */
export function addPost(copy: Post): Post {
  const document = stored();
  const [post = copy] = keepPosts([copy]);
  const others = document.posts.filter((one) => one !== post);
  const isOwnCopy = (one: Post) => one.pending && one.clientId && one.clientId === post.clientId;
  for (const { id } of others.filter(isOwnCopy)) forgetPost(id);
  document.posts = [post, ...others.filter((one) => !isOwnCopy(one))];
  save();
  return post;
}

/** A post of this phone has got its id from the server, whose own copy may have come before. */
export function renamePost(post: Post, id: string): void {
  if (post.id === id) return;
  forgetPost(post.id);
  post.id = id;
  if (records().has(id)) stored().posts = stored().posts.filter((one) => one !== post);
  else add(post);
}

export function setLike(postId: string, liked: boolean, likes?: number): Post | null {
  const post = findPost(postId);
  if (!post) return null;
  post.liked = liked;
  // Older servers also name whoever likes a post.
  if (post.likedBy && !liked) post.likedBy = post.likedBy.filter((uid) => !sameUid(uid, 'me'));
  if (Number.isFinite(likes)) post.likes = Math.max(0, Math.round(likes ?? 0));
  save();
  return post;
}

export function pushReport(report: Report): Report {
  stored().reports.unshift(report);
  save();
  return report;
}
