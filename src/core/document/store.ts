import { G } from '../base/app';
import type { StoredDocument } from '../records';
import { flush, KEY, load, memory, save, saveNow, stored } from './document';
import { checkin, loginLocal, register, resetAccount } from './store-account';
import {
  appendMessage,
  createGroup,
  ensureDirect,
  findChat,
  unreadMutedTotal,
  unreadTotal,
} from './store-chats';
import { addMail, mailUnread, readAllMail, readMail } from './store-mail';
import {
  isFollower,
  isFollowing,
  isMutual,
  knownUser,
  msgQuota,
  searchUser,
  toggleFollow,
  user,
  useStrangerQuota,
} from './store-members';
import {
  addPost,
  allPosts,
  findPost,
  forgetPost,
  keepPosts,
  pushReport,
  renamePost,
  setLike,
} from './store-posts';

/** The stored document and all that is done with it. */
export const Store = {
  KEY,
  /** Null until the first load. Another document may be put here; save it then. */
  get data(): StoredDocument | null {
    return memory.document;
  },
  set data(document: StoredDocument | null) {
    memory.document = document;
  },
  get: stored,
  load,
  save,
  saveNow,
  flush,

  user,
  knownUser,
  isFollowing,
  isFollower,
  isMutual,
  searchUser,
  toggleFollow,
  msgQuota,
  useStrangerQuota,

  findChat,
  appendMessage,
  ensureDirect,
  createGroup,
  unreadTotal,
  unreadMutedTotal,

  findPost,
  allPosts,
  keepPosts,
  forgetPost,
  renamePost,
  addPost,
  setLike,
  pushReport,

  addMail,
  mailUnread,
  readMail,
  readAllMail,

  register,
  loginLocal,
  resetAccount,
  checkin,
};

declare module '../base/app' {
  interface App {
    Store?: typeof Store;
  }
}
G.Store = Store;
