import { API } from '../core/api';
import { Store } from '../core/document/store';
import { GoneFile } from '../core/files/gone-file';
import type { Message } from '../core/records';
import { kindOf, mediaOf } from '../core/rules/message-kinds';
import { dropFile, fileOf, uploadSignal } from './local-files';
import { MEDIA } from './message-media';
import { findOutgoing } from './outbox';

/** What the server has to be told, after whatever still lies on this phone only was uploaded. */
export async function contentOf(
  chatId: string,
  message: Message,
): Promise<{ words: string; content: Partial<Message> }> {
  const { clientId, text } = message;
  const kind = kindOf(message);
  if (!kind) return { words: text, content: {} };
  const content = mediaOf(message, kind);
  const { upload } = MEDIA[kind];
  const address = message[kind];
  const isStill = address.startsWith('data:image/');
  if (!upload || !(isLocal(address) || isStill)) return { words: text, content };
  const file = fileOf(clientId);
  const note = (uploaded: Partial<Message>): void => {
    const held = findOutgoing(chatId, message);
    if (held) Object.assign(held.message, uploaded);
    Store.save();
  };
  note({ uploading: true });
  const uploading = file ? upload(file, uploadSignal(clientId)) : API.uploadImage(address);
  const { url } = await stored(clientId, uploading);
  note({ uploading: false, [kind]: url });
  dropFile(clientId);
  return { words: '', content: { ...content, [kind]: url } };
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
