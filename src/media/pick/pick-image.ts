import { offers, tell } from '../../core/base/native';
import { chooseFile } from '../../core/files/choose-file';
import { compressImage } from '../../core/files/compress-image';
import { toast } from '../../shell/frame/toast';
import { isKind } from './file-kinds';
import { UNREADABLE } from './read-media';

export type PictureSource = 'camera' | 'gallery';

/**
 * One picture from the phone, as a data address. Only a tap may call it. Whoever takes none is not heard
 * of again.
 */
export function pickImageFor(source: PictureSource, done: (picture: string) => void): void {
  if (offers('pickImage') && tell('pickImage', source, answerOnce(done))) return;
  void chooseFile('image/*', { camera: source === 'camera', refusal: '' }).then((file) => {
    if (!file) return;
    if (!isKind('picture', file)) toast('这里只能选图片，视频请用「视频」入口');
    else compressImage(file, (picture) => (picture ? done(picture) : toast(UNREADABLE)));
  });
}

/** The name of a function on the window that the shell calls with the picture. */
function answerOnce(done: (picture: string) => void): string {
  const page = window as unknown as Record<string, unknown>;
  let name = `__qnl_pick_${Date.now()}`;
  // Two picks may begin in the same moment.
  while (name in page) name += '_';
  page[name] = (picture: unknown) => {
    delete page[name];
    if (typeof picture === 'string' && picture.startsWith('data:image/')) done(picture);
  };
  return name;
}
