import type { PickedAudio, PickedGif, PickedMedia, PickedVideo } from '../shell/state/compose';

/** What members choose for posts and comments lies on this phone only, until the server has it. */

/** No other address may be published: it names nothing on other phones. */
export function isStored(address: unknown): address is string {
  return typeof address === 'string' && address.startsWith('/media/');
}

/** The file itself: anything made from it would stand still. */
export function pickedGif(file: File): PickedGif {
  return { __gifFile: file, url: URL.createObjectURL(file), gif: true, name: file.name || '动图' };
}

/** The browser keeps a picked file in memory for as long as it has an address of its own. */
export function releaseAddress(held: PickedMedia | PickedVideo | PickedAudio | null): void {
  const address = typeof held === 'object' && held && 'url' in held ? held.url : '';
  if (address.startsWith('blob:')) URL.revokeObjectURL(address);
}
