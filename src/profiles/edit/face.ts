import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { act } from '../../core/markup/act';
import { attr, html } from '../../core/markup/html';
import { readAccount } from '../../core/readers/read-account';
import type { Me } from '../../core/records';
import { AVATARS } from '../../core/rules/vocabulary';
import {
  changeFaceHere,
  FACE_QUOTA,
  NO_CHANGE_LEFT,
  pickMyPhoto,
} from '../../media/pick/profile-pictures';
import { openDialog } from '../../shell/frame/dialog';
import { closeOverlay, isCurrentOverlay } from '../../shell/frame/overlay';
import { openSheet } from '../../shell/frame/sheet';
import { toast } from '../../shell/frame/toast';
import { syncIdentitySnapshots } from '../../shell/members/identity-snapshots';
import { once } from '../../shell/page/once';

export function openFaceMenu(): void {
  openSheet({
    title: '更换头像',
    items: [
      { label: '拍照', icon: 'camera', onClick: () => pickMyPhoto('camera') },
      { label: '从相册选择', icon: 'image', onClick: () => pickMyPhoto('gallery') },
      { label: '使用默认头像', icon: 'users', onClick: openDefaultFaces },
    ],
  });
}

export function openDefaultFaces(): void {
  const { avatar, name } = Store.get().me;
  const letter = [...name][0] ?? '友';
  faces = openDialog({
    title: '选择默认头像',
    html: html`
      <div class="ed-faces">${AVATARS.map(([from, to], i) => {
        const isChosen = i === avatar;
        return html`<button type="button" class="avatar${isChosen && ' on'}" style="--a: ${from}; --b: ${to}"${act('pick-my-avatar', i)}${attr('aria-pressed', String(isChosen))} aria-label="默认头像 ${i + 1}">${letter}</button>`;
      })}</div>`,
    okText: '取消',
    cancelText: '',
  });
}

let faces: HTMLElement | null = null;

/** Whoever has closed it meanwhile may have opened something else. */
function closeFaces(): void {
  if (faces && isCurrentOverlay(faces)) closeOverlay();
}

export const pickDefaultFace = once(async (isMine, index: number) => {
  if (!API.isRemote()) {
    if (!changeFaceHere({ avatar: index, photo: '' })) return;
    takeFace({});
    closeFaces();
    return;
  }
  const reply = readAccount(await API.profile({ avatar: index, photo: '' })) ?? {};
  if (!isMine()) return;
  takeFace({
    avatar: reply.avatar ?? index,
    photo: reply.photo ?? '',
    avatarChanges: reply.avatarChanges ?? 0,
    avatarQuota: reply.avatarQuota ?? Store.get().me.avatarQuota ?? FACE_QUOTA,
  });
  closeFaces();
  toast('头像已更新');
}, NO_CHANGE_LEFT);

export const clearMyPhoto = once(async (isMine) => {
  const { avatarChanges = 0 } = Store.get().me;
  if (API.isRemote()) {
    const reply = readAccount(await API.profile({ photo: '' })) ?? {};
    if (!isMine()) return;
    takeFace({ photo: reply.photo ?? '', avatarChanges: reply.avatarChanges ?? 0 });
  } else {
    takeFace({ photo: '', avatarChanges: avatarChanges + 1 });
  }
  toast('已恢复默认头像');
}, '恢复默认头像失败');

/** Every face of the member that is on the screen follows. */
function takeFace(fields: Partial<Me>): void {
  const stored = Store.get();
  Object.assign(stored.me, fields);
  syncIdentitySnapshots(stored);
  Store.save();
}
