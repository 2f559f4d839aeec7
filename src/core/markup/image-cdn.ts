import { parseJson, record, text } from '../base/read';
import { CDN, CDN_MEDIA, USE_CDN_IMAGES } from '../base/settings';

/** File name on the server → id of its copy. */
const ids = new Map(
  Object.entries(record(parseJson(CDN_MEDIA))).map(([file, id]) => [file, text(id)]),
);
const files = new Map([...ids].map(([file, id]) => [id, file]));
const host = CDN.replace(/^https?:\/\//i, '').toLowerCase();

/** Who besides the server gives pictures to the phones of this release; empty when nobody does. */
export const IMAGE_HOST = USE_CDN_IMAGES ? host : '';

/** The copy of one of the server's pictures, when pages are to load copies. */
export function cdnAddress(reference: string): string | null {
  const id = USE_CDN_IMAGES && ids.get(withoutQuery(reference).replace(/^.*\//s, ''));
  return id ? `${CDN}/s/${id}` : null;
}

/** The server's file behind the address of a copy. Old posts hold such addresses. */
export function cdnFile(address: string): string | null {
  const link = /^https?:\/\/([^/]+)\/s\/([\w-]+)$/i.exec(withoutQuery(address));
  return link && link[1]?.toLowerCase() === host ? (files.get(link[2] ?? '') ?? null) : null;
}

function withoutQuery(address: string): string {
  return address.replace(/[?#].*$/s, '');
}
