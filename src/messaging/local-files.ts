import { belongings } from '../shell/leave-account';

/**
 * Files of messages whose upload has not succeeded yet, by client id. The bubble shows them under an
 * address that dies with the page, and so does this: after a restart they have to be chosen again.
 */
const files = new Map<string, { file: Blob; address: string }>();

export function keepFile(clientId: string, file: Blob, address: string): void {
  files.set(clientId, { file, address });
}

export function fileOf(clientId: string): Blob | undefined {
  return files.get(clientId)?.file;
}

export function dropFile(clientId: string): void {
  URL.revokeObjectURL(files.get(clientId)?.address ?? '');
  files.delete(clientId);
}

belongings.push(() => {
  for (const clientId of [...files.keys()]) dropFile(clientId);
});
