import { API } from '../../core/api';
import { type Fields, number, record, text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { probeImage } from '../../core/markup/media-address';
import type { Me } from '../../core/records';
import { toast, toastError } from '../../shell/frame/toast';
import { syncIdentitySnapshots } from '../../shell/members/identity-snapshots';
import { countOnce } from '../../shell/page/deed';
import { render } from '../../shell/page/render';
import { cropAvatar } from './cropper';
import { type PictureSource, pickImageFor } from './pick-image';

const FACE = '头像';
export const FACE_QUOTA = 3;
export const NO_CHANGE_LEFT = '本周换头像次数已用完';

/** Lets the member choose a new face. Only a tap may call it. */
export function pickMyPhoto(source: PictureSource = 'gallery'): void {
  pickImageFor(source, (picture) => cropAvatar(picture, (face) => void changeFace(face)));
}

/** The same for the picture behind the head of the profile. */
export function pickBgPhoto(): void {
  pickImageFor('gallery', (picture) =>
    cropAvatar(picture, (view) => void changeBackground(view), 16 / 9, '调整主页背景（16:9）'),
  );
}

/** In the demonstration, where no server counts the changes of a week. */
export function changeFaceHere(face: Pick<Partial<Me>, 'photo' | 'avatar'>): boolean {
  const { me } = Store.get();
  const { avatarChanges = 0, avatarQuota = FACE_QUOTA } = me;
  if (avatarChanges >= avatarQuota) {
    toast(NO_CHANGE_LEFT);
    return false;
  }
  Object.assign(me, face, { avatarChanges: avatarChanges + 1 });
  return true;
}

async function changeFace(picture: string): Promise<void> {
  if (!API.isRemote()) {
    if (changeFaceHere({ photo: picture })) showNew(FACE);
    return;
  }
  const { avatarQuota = FACE_QUOTA } = Store.get().me;
  await change(
    'photo',
    picture,
    { what: FACE, within: 8000, otherwise: NO_CHANGE_LEFT },
    (reply) => ({
      avatarChanges: number(reply.avatarChanges),
      avatarQuota: number(reply.avatarQuota, avatarQuota),
    }),
  );
}

async function changeBackground(picture: string): Promise<void> {
  if (!API.isRemote()) {
    toast('预览环境：背景仅本地显示');
    Store.get().me.bgImg = picture;
    Store.save();
    render();
    return;
  }
  const { bgChanges = 0 } = Store.get().me;
  await change(
    'bgImg',
    picture,
    { what: '背景', within: 10_000, otherwise: '背景保存失败' },
    (reply) => ({ bgChanges: number(reply.bgChanges, bgChanges + 1) }),
  );
}

interface Wording {
  what: string;
  /** The stored picture must show within this time (ms). */
  within: number;
  /** Said when a refusal has no words of its own. */
  otherwise: string;
}

/** Counts the pictures that were chosen, for the last one is meant. */
const chosen = { photo: 0, bgImg: 0 };

/**
 * The picture goes up as a file, and the profile gets its address only once the picture can be seen: a
 * weak network must not leave a broken face behind. The account changes with the server's reply.
 */
async function change(
  field: 'photo' | 'bgImg',
  picture: string,
  { what, within, otherwise }: Wording,
  more: (reply: Fields) => object = () => ({}),
): Promise<void> {
  const { uid } = Store.get().me;
  const isStillHere = (): boolean => Store.get().me.uid === uid;
  const choice = ++chosen[field];
  toast(`正在上传${what}…`);
  try {
    const { url } = await API.uploadImage(picture);
    if (!url) throw new Error(`${what}上传失败，请重试`);
    if (!(await probeImage(url, within))) {
      throw new Error(`${what}已上传但加载失败，请检查网络后重试`);
    }
    if (!isStillHere() || choice < chosen[field]) return;
    // The changes of a week are counted.
    const reply = await countOnce<Fields>({
      name: `new ${field}`,
      what: url,
      send: async () => record(await API.profile({ [field]: url })),
      async look({ what: sent }) {
        const account = record(await API.me());
        if (!account.uid) throw new Error('profile-pictures: the account did not come');
        return account[field] === sent ? account : null;
      },
      unsure: `不确定${what}是否已经更新，请稍后再试`,
    });
    if (!isStillHere()) return;
    Object.assign(Store.get().me, { [field]: text(reply[field]) || url }, more(reply));
    showNew(what);
  } catch (error) {
    if (isStillHere()) toastError(error, otherwise);
  }
}

function showNew(what: string): void {
  const stored = Store.get();
  syncIdentitySnapshots(stored);
  Store.save();
  render();
  toast(what === FACE ? '头像已更新' : '主页背景已更新');
}
