import type { Message, MessageMedia } from '../records';

export type MessageKind = keyof MessageMedia;

interface Kind {
  /** What lists and notices say in place of words. */
  called: string;
  /** Fields that say more of it: they are sent and kept with it. */
  details: readonly (keyof Message)[];
}

/** A message that holds several is of the kind that stands first here. */
export const KINDS: Readonly<Record<MessageKind, Kind>> = {
  video: { called: '[视频]', details: ['duration'] },
  sticker: { called: '[动画表情]', details: ['animated'] },
  audio: { called: '[语音]', details: ['audioDuration'] },
  image: { called: '[图片]', details: [] },
};

export const KIND_NAMES = Object.keys(KINDS) as MessageKind[];

/** Undefined for plain words, and for what a newer version may have sent. */
export function kindOf(message: Message): MessageKind | undefined {
  return (
    KIND_NAMES.find((kind) => message[kind]) ?? (isPicture(message.text) ? 'image' : undefined)
  );
}

/** Whether a text is the address of a picture, as old versions kept it. */
export function isPicture(address: string): boolean {
  return /^(\/media\/[\w.-]+\.(jpe?g|png|webp|gif)$|data:image\/)/i.test(address);
}

export function mediaOf(message: Message, kind: MessageKind): Partial<Message> {
  return Object.fromEntries([kind, ...KINDS[kind].details].map((name) => [name, message[name]]));
}
