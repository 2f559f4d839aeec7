/** Records with nothing in them yet. */
import type { Chat, Me, Message, Post } from '../records';
import { idMap } from './id-map';

export function blankMessage(): Message {
  return {
    id: '',
    clientId: '',
    uid: '',
    name: '',
    avatar: 0,
    photo: '',
    text: '',
    image: '',
    sticker: '',
    animated: false,
    video: '',
    duration: 0,
    audio: '',
    audioDuration: 0,
    ts: 0,
  };
}

export function blankChat(): Chat {
  return {
    id: '',
    type: 'direct',
    name: '',
    avatar: '',
    peer: '',
    peerAvatar: 0,
    peerPhoto: '',
    peerCode: '',
    peerV: false,
    peerMinor: false,
    peerMinorForced: false,
    official: false,
    pinned: false,
    muted: false,
    unread: 0,
    deleted: false,
    dissolved: false,
    owner: '',
    createdBy: '',
    ownerName: '',
    code: '',
    notice: '',
    members: 0,
    requestCount: 0,
    updatedAt: 0,
    messages: [],
    historyPending: false,
    historyPendingAt: 0,
    historyLoaded: false,
  };
}

export function blankPost(): Post {
  return {
    id: '',
    uid: '',
    name: '',
    avatar: 0,
    photo: '',
    ts: 0,
    text: '',
    tags: [],
    media: [],
    likes: 0,
    liked: false,
    comments: [],
  };
}

/** Nobody is signed in: there is no uid. */
export function blankMe(): Me {
  return {
    name: '',
    code: '',
    pass: '',
    bio: '',
    avatar: 0,
    photo: '',
    v: false,
    vType: 'blue',
    joined: Date.now(),
    streak: 0,
    lastCheckin: '',
    xpDay: 0,
    xpWeek: 0,
    bg: 0,
    nameColor: '',
    achShow: idMap(),
  };
}
