import type { Author, Person } from './person';

/** Two colours that stand for a picture in the demonstration data. */
type ColourPair = [string, string] | { a?: string; b?: string };

export type MediaEntry = string | ColourPair;

/** A motion photo: the still stands in `media`, the clip here. */
export interface LiveEntry {
  image: string;
  src?: string;
  video: string;
  duration: number;
  width: number;
  height: number;
}

export interface Comment extends Author {
  cid?: string;
  name: string;
  text: string;
  /** Also identifies the comment: replies, deletion and reports name it. */
  ts: number;
  image?: string;
  images?: string[];
  replyTo?: number;
  replyUid?: string;
  replyName?: string;
  /** The server has not answered yet. */
  local?: boolean;
}

export interface Post extends Author {
  id: string;
  clientId?: string;
  uid: string;
  realUid?: string;
  name: string;
  avatar: number;
  photo: string;
  ts: number;
  birthdayToday?: boolean;

  anon?: boolean;
  visibility?: string;
  text: string;
  html?: string;
  tags: string[];
  media: MediaEntry[];
  live?: LiveEntry[];
  video?: string;
  videoDuration?: number;
  videoWidth?: number;
  videoHeight?: number;
  audio?: string;
  audioDuration?: number;
  audioTitle?: string;

  likes: number;
  liked: boolean;
  likedBy?: string[];
  likeUsers?: Person[];
  likeUnread?: number;
  flowers?: number;
  flowerUsers?: { name: string; amount: number }[];
  floweredByMe?: boolean;
  tippedByMe?: boolean;
  flowered?: unknown;
  flowerBy?: unknown;
  myFlower?: unknown;
  comments: Comment[];

  reviewStatus?: string;
  pendingReview?: boolean;
  riskReviewPending?: boolean;
  featured?: boolean;
  deleted?: boolean;
  xpReviewed?: boolean;
  xpPending?: boolean;
  xpAwarded?: number;
  xpApproved?: boolean;

  /** The card plays its entrance once. */
  fresh?: boolean;
  /** The server's lists do not hold this copy yet, so no merge may drop it. */
  pending?: boolean;
  sending?: boolean;
  sendError?: string;
  sendFailed?: boolean;
  sendProgress?: number;
  sendLoaded?: number;
  sendTotal?: number;
  sendSpeed?: number;
  sendStage?: string;
  sendLabel?: string;
  sendStartedAt?: number;
  sendEta?: number;
}
