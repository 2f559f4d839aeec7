import { belongings } from '../shell/leave-account';

/**
 * Files of messages whose upload has not succeeded yet, by client id. The bubble shows them under an
 * address that dies with the page, and so does this: after a restart they have to be chosen again.
 */
const files = new Map<string, Blob>();

export function keepFile(clientId: string, file: Blob): void {
  files.set(clientId, file);
}

export function fileOf(clientId: string): Blob | undefined {
  return files.get(clientId);
}

export function dropFile(clientId: string): void {
  files.delete(clientId);
}

belongings.push(() => files.clear());
