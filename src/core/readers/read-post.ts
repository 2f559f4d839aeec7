import { blankPost } from '../base/blank';
import { asSent, isRecord, number, text } from '../base/read';
import { colour } from '../base/safe';
import type { Comment, LiveEntry, MediaEntry, Post } from '../records';
import {
  countField,
  type FieldReaders,
  fill,
  fillStored,
  flagField,
  listField,
  nameField,
  nameOf,
  namingTimeField,
  numberField,
  textField,
  textsField,
  timeField,
} from './read-fields';
import { AUTHOR, readPerson } from './read-person';

const COMMENT: FieldReaders<Comment> = {
  ...AUTHOR,
  cid: textField,
  text: textField,
  // As it came: replies and deletions name the comment by it.
  ts: namingTimeField,
  image: textField,
  images: textsField,
  replyTo: numberField,
  replyUid: textField,
  replyName: nameField,
  local: flagField,
};

/** What only this device writes: the state of a post that is being published. */
const PUBLISHING = {
  fresh: flagField,
  pending: flagField,
  sending: flagField,
  sendError: textField,
  sendFailed: flagField,
  sendProgress: numberField,
  sendLoaded: numberField,
  sendTotal: numberField,
  sendSpeed: numberField,
  sendStage: textField,
  sendLabel: textField,
  sendStartedAt: timeField,
  sendEta: numberField,
} satisfies Partial<FieldReaders<Post>>;

const POST: Omit<FieldReaders<Post>, keyof typeof PUBLISHING> = {
  ...AUTHOR,
  id: textField,
  clientId: textField,
  realUid: textField,
  ts: timeField,
  birthdayToday: flagField,
  anon: flagField,
  visibility: textField,
  text: textField,
  html: readRichText,
  tags: textsField,
  media: listField(readMedia),
  live: listField(readLive),
  video: textField,
  videoDuration: numberField,
  videoWidth: numberField,
  videoHeight: numberField,
  audio: textField,
  audioDuration: numberField,
  audioTitle: textField,
  likes: countField,
  liked: flagField,
  likedBy: textsField,
  likeUsers: listField(readPerson),
  likeUnread: countField,
  flowers: countField,
  flowerUsers: listField(readGiver),
  floweredByMe: flagField,
  tippedByMe: flagField,
  flowered: flagField,
  flowerBy: asSent,
  myFlower: asSent,
  comments: listField(readComment),
  reviewStatus: textField,
  pendingReview: flagField,
  riskReviewPending: flagField,
  featured: flagField,
  deleted: flagField,
  xpReviewed: flagField,
  xpPending: flagField,
  xpAwarded: numberField,
  xpApproved: flagField,
};

/** Each line of a dialogue takes more markup than words. */
const LONGEST_MARKUP = 60_000;

/**
 * The formatted words of a post. Those of a long story, or with a whole picture among them as older versions sent
 * some, are cut off by servers: the plain words beside them lack nothing.
 */
export function readRichText(value: unknown): string {
  const words = typeof value === 'string' ? value : '';
  const endsInTag = words.lastIndexOf('<') > words.lastIndexOf('>');
  return endsInTag || words.length > LONGEST_MARKUP ? '' : words;
}

/** A post as the server sends it. */
export function readPost(value: unknown): Post | null {
  return isRecord(value) ? withId(fill(blankPost(), value, POST)) : null;
}

/** A post that this device stored, with the state of its publishing. */
export function readStoredPost(value: unknown): Post | null {
  return isRecord(value) ? withId(fillStored(blankPost(), value, STORED_POST)) : null;
}

const STORED_POST: FieldReaders<Post> = { ...POST, ...PUBLISHING };

function withId(post: Post): Post | null {
  return post.id ? post : null;
}

export function readComment(value: unknown): Comment | null {
  if (!isRecord(value)) return null;
  return fill({ name: '', text: '', ts: 0 }, value, COMMENT);
}

/** An address, or the two colours that stand for a picture. */
export function readMedia(value: unknown): MediaEntry | null {
  if (typeof value === 'string') return value || null;
  if (Array.isArray(value)) return [colour(value[0]), colour(value[1])];
  return isRecord(value) ? [colour(value.a), colour(value.b)] : null;
}

function readLive(value: unknown): LiveEntry | null {
  if (!isRecord(value) || !text(value.video)) return null;
  return {
    image: text(value.image) || text(value.src),
    video: text(value.video),
    duration: number(value.duration),
    width: number(value.width),
    height: number(value.height),
  };
}

function readGiver(value: unknown): { name: string; amount: number } | null {
  return isRecord(value) ? { name: nameOf(value.name), amount: number(value.amount) } : null;
}
