import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { toast } from '../../shell/frame/toast';
import { choice } from '../../shell/page/choice';
import { render } from '../../shell/page/render';

const choose = choice<boolean>({
  read: () => Store.get().me.genderVisible === true,
  show(visible) {
    Store.get().me.genderVisible = visible;
    Store.save();
    render();
  },
  async send(visible) {
    await API.profile({ genderVisible: visible });
    return visible;
  },
  otherwise: '展示设置保存失败',
});

/** Whether the own profile page names the gender; no other place ever does. */
export function setGenderVisible(visible: boolean): void {
  if (!Store.get().me.gender) {
    toast('请先选择性别，再开启主页展示');
    render();
    return;
  }
  void choose(visible);
  toast(visible ? '已开启：只有进入你个人主页的人能看到性别' : '已关闭：个人主页不再显示性别');
}
