import type { MediaEntry } from '../../core/records';

export interface PickedSticker {
  url: string;
  name: string;
  animated: boolean;
}

/** A picked GIF, sent unchanged, and a picked motion photo: still and clip. */
export interface PickedGif {
  __gifFile: File;
  url: string;
  gif: true;
  name: string;
}

export interface PickedLive {
  __liveFile: File | Blob;
  url: string;
  still: string;
  duration: number;
  width: number;
  height: number;
  name: string;
}

export type PickedMedia = MediaEntry | PickedGif | PickedLive;

/** The address of a compressed picture or of one that the server has, or a GIF that stays as it is. */
export type CommentPicture = string | PickedGif;

export interface PickedVideo {
  file?: File;
  url: string;
  duration: number;
  name: string;
  fit: string;
  width?: number;
  height?: number;
  uploaded?: boolean;
}

export interface PickedAudio {
  file?: File;
  url: string;
  duration: number;
  name: string;
  title: string;
  uploaded?: boolean;
}

export interface Compose {
  text: string;
  html?: string;
  media: PickedMedia[];
  tags: string[];
  anon: boolean;
  visibility: string;
  video: PickedVideo | null;
  audio: PickedAudio | null;
  liveOn: boolean;
  original: boolean;
  /** Pictures that were chosen and are still being made smaller. */
  preparing?: number;
}

export function emptyCompose(): Compose {
  return {
    text: '',
    media: [],
    tags: [],
    anon: false,
    visibility: 'public',
    video: null,
    audio: null,
    liveOn: true,
    original: false,
  };
}
