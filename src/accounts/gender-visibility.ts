import { API } from '../core/api';
import { Store } from '../core/store';
import { render } from '../shell/render';
import { toast, toastError } from '../shell/toast';

/** Whether the own profile page names the gender; no other place ever does. */
export function setGenderVisible(visible: boolean): void {
  if (!Store.get().me.gender) {
    toast('请先选择性别，再开启主页展示');
    render();
    return;
  }
  keep(visible);
  toast(visible ? '已开启：只有进入你个人主页的人能看到性别' : '已关闭：个人主页不再显示性别');
  if (API.isRemote()) void send(visible);
}

function keep(visible: boolean): void {
  Store.get().me.genderVisible = visible;
  Store.save();
}

async function send(visible: boolean): Promise<void> {
  const { token } = API;
  try {
    await API.profile({ genderVisible: visible });
  } catch (error) {
    if (API.token !== token) return;
    keep(!visible);
    toastError(error, '展示设置保存失败');
    render();
  }
}
