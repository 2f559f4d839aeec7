/** What a message can hold beside its words: each field is a kind of message. */
export interface MessageMedia {
  image: string;
  sticker: string;
  video: string;
  audio: string;
}

export interface Message extends MessageMedia {
  id: string;
  clientId: string;
  /** "me", "sys" for a system line, "unknown", or the sender's uid. */
  uid: string;
  mine?: boolean;
  name: string;
  avatar: number;
  photo: string;
  text: string;
  animated: boolean;
  duration: number;
  audioDuration: number;
  ts: number;

  /** Appended here, not yet confirmed by the server. */
  local?: boolean;
  failed?: boolean;
  uploading?: boolean;
  sentAt?: number;
}

export interface JoinRequest {
  uid: string;
  name: string;
  avatar: number;
  photo: string;
  code: string;
  note: string;
  mutual: boolean;
}

export interface Chat {
  id: string;
  type: 'direct' | 'group';
  name: string;
  avatar: string;
  peer: string;
  peerAvatar: number;
  peerPhoto: string;
  peerCode: string;
  peerV: boolean;
  peerMinor: boolean;
  peerMinorForced: boolean;
  peerSecurityScore?: number;
  peerBanned?: boolean;
  official: boolean;
  pinned: boolean;
  muted: boolean;
  unread: number;
  deleted: boolean;
  dissolved: boolean;

  owner: string;
  createdBy: string;
  createdByName?: string;
  ownerName: string;
  code: string;
  notice: string;
  members: number;
  memberIds?: string[];
  membersList?: string[];
  requests?: JoinRequest[];
  requestCount: number;

  /** Direct chats with a server: both follow each other; -1 free, 1 one message left, 0 spent. */
  mutual?: boolean;
  dmLimit?: number;

  updatedAt: number;
  messages: Message[];
  historyPending: boolean;
  historyPendingAt: number;
  historyLoaded: boolean;
}
