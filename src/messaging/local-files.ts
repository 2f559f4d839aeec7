import { belongings } from '../shell/state/belongings';

/**
 * Files of messages whose upload has not succeeded yet, by client id. The bubble shows them under an
 * address that dies with the page, and so does this: after a restart they have to be chosen again.
 */
const files = new Map<string, { file: Blob; address: string; upload: AbortController }>();

export function keepFile(clientId: string, file: Blob, address: string): void {
  files.set(clientId, { file, address, upload: new AbortController() });
}

export function fileOf(clientId: string): Blob | undefined {
  return files.get(clientId)?.file;
}

/** Ends the upload of a file that nobody wants any more. */
export function uploadSignal(clientId: string): AbortSignal | undefined {
  return files.get(clientId)?.upload.signal;
}

export function dropFile(clientId: string): void {
  const held = files.get(clientId);
  if (!held) return;
  URL.revokeObjectURL(held.address);
  held.upload.abort();
  files.delete(clientId);
}

belongings.push(() => {
  for (const clientId of [...files.keys()]) dropFile(clientId);
});
