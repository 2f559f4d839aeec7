import { inSite } from '../base/safe';
import { WEB } from '../base/settings';
import type { MediaEntry } from '../records';
import { connection } from '../server/connection';
import { cdnAddress, cdnFile } from './image-cdn';
import { shortAddress } from './local-pictures';

/** Part of every media address: a new value makes all phones fetch pictures anew. */
export const MEDIA_V = '20261122';

/** The address that the page loads for a stored reference. Every reference goes through here. */
export function mediaUrl(reference: string | null | undefined): string {
  const given = reference ?? '';
  if (given.startsWith('data:')) return shortAddress(given);
  if (!given || given.startsWith('blob:')) return given;
  const copy = cdnAddress(given);
  if (copy) return copy;
  const file = cdnFile(given);
  const address = file ? `/media/${file}` : given;
  return versioned(/^https?:/i.test(address) ? address : inSite(mediaServer(), address));
}

/** Where the server's files lie; the web site has them too when no server is set. */
export function mediaServer(): string {
  return connection.base || WEB;
}

function versioned(address: string): string {
  if (!address.includes('/media/')) return address;
  if (/[?&]v=/.test(address)) return address.replace(/([?&]v=)[^&]*/, `$1${MEDIA_V}`);
  return withParameter(address, 'v', MEDIA_V);
}

export function withParameter(address: string, name: string, value: string | number): string {
  return `${address}${address.includes('?') ? '&' : '?'}${name}=${value}`;
}

/** The address of a post's picture; null for the colours that stand for one. */
export function mediaSrc(entry: MediaEntry | undefined): string | null {
  return typeof entry === 'string' ? mediaUrl(entry) : null;
}

const GIF = /\.gif(?=$|[?#])/i;

export function isGifUrl(reference: string | null | undefined): boolean {
  return /^data:image\/gif/i.test(reference ?? '') || GIF.test(reference ?? '');
}

/** The still that the server keeps beside every GIF, for lists. */
export function posterUrl(reference: string): string {
  return /^data:/i.test(reference) ? reference : reference.replace(GIF, '_poster.jpg');
}

/** Whether a stored picture can really be shown, within the time (ms). */
export function probeImage(reference: string, timeout?: number): Promise<boolean> {
  return new Promise((resolve) => {
    const probe = new Image();
    const timer = setTimeout(() => resolve(false), timeout || 12_000);
    const settle = (shown: boolean) => {
      clearTimeout(timer);
      resolve(shown);
    };
    probe.src = mediaUrl(reference);
    probe.decode().then(
      () => settle(true),
      () => settle(false),
    );
  });
}
