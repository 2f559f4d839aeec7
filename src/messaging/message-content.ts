import { API } from '../core/api';
import { Store } from '../core/document/store';
import { GoneFile } from '../core/files/gone-file';
import type { Message } from '../core/records';
import { dropFile, fileOf, uploadSignal } from './local-files';
import { type Content, findOutgoing } from './outbox';

/** What the server has to be told, after whatever still lies on this phone only was uploaded. */
export async function contentOf(
  chatId: string,
  message: Message,
): Promise<{ words: string; content: Content }> {
  const { clientId, text, sticker, animated, image, video, duration } = message;
  if (sticker) return { words: '', content: { sticker, animated } };
  const file = fileOf(clientId);
  const note = (uploaded: Partial<Message>): void => {
    const held = findOutgoing(chatId, message);
    if (held) Object.assign(held.message, uploaded);
    Store.save();
  };
  if (video) {
    if (!isLocal(video) || !file) return { words: text, content: { video, duration } };
    note({ uploading: true });
    const { url } = await stored(
      clientId,
      API.uploadVideo(file, undefined, uploadSignal(clientId)),
    );
    note({ uploading: false, video: url });
    dropFile(clientId);
    return { words: text, content: { video: url, duration } };
  }
  if (!isLocal(image) && !image.startsWith('data:image/')) {
    return { words: text, content: { image } };
  }
  const { url } = await stored(clientId, file ? API.uploadImageBlob(file) : API.uploadImage(image));
  note({ image: url });
  dropFile(clientId);
  return { words: '', content: { image: url } };
}

async function stored<T extends { url: string }>(clientId: string, upload: Promise<T>): Promise<T> {
  try {
    const reply = await upload;
    if (!reply.url) throw new Error();
    return reply;
  } catch (error) {
    // The next try lets its member choose anew.
    if (error instanceof GoneFile) dropFile(clientId);
    throw error;
  }
}

export function isLocal(address: string): boolean {
  return address.startsWith('blob:');
}
