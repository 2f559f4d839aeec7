import { Store } from '../core/document/store';
import type { ActionTable } from '../core/markup/act';
import { mediaSrc } from '../core/markup/media-address';
import { imgRetryNow } from '../core/markup/picture-hooks';
import { toast } from '../shell/frame/toast';
import { inRoom } from '../shell/page/room';
import { playLiveButton } from './play-live';
import { viewer } from './viewer-door';

/** Pictures, motion photos and films that open or play at a tap. */
export const mediaActions = {
  'view-photo': { run: viewPhoto },
  'view-media': { run: viewMedia },
  'play-live': { run: (_, button) => playLiveButton(button) },
  'play-video': {
    run: (address) => address && inRoom(viewer, (here) => here.openVideoPlayer(address)),
  },
} satisfies ActionTable;

type Table = typeof mediaActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}

/** A picture that has given up loading is asked for again. */
function viewPhoto(address: string | null, box?: HTMLElement): void {
  if (box?.matches('.is-failed') && imgRetryNow(box.querySelector('img'))) {
    toast('正在重新加载图片…');
  } else if (address) {
    inRoom(viewer, (here) => here.openViewer(address));
  }
}

function viewMedia(place: string | null): void {
  const [postId = '', index = ''] = (place ?? '').split('|');
  const post = Store.findPost(postId);
  const entry = post?.media[Number.parseInt(index, 10)];
  const live = post?.live?.find(({ image }) => image === entry);
  inRoom(viewer, (here) => here.openViewer(mediaSrc(entry), entry, live));
}
