import { Store } from '../../core/document/store';
import type { Me } from '../../core/records';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import { COLOUR_LEVEL, mayFrom } from './gates';
import { tellServer } from './tell-server';

/** What holds as soon as it is chosen. */
function choose(fields: Partial<Me>, done: string, otherwise?: string): void {
  Object.assign(Store.get().me, fields);
  Store.save();
  tellServer(fields, otherwise);
  render();
  toast(done);
}

export function setGender(gender: string): void {
  const genderVisible = gender !== '' && Store.get().me.genderVisible === true;
  const done = gender
    ? `性别已设置为${gender === 'male' ? '男' : '女'}`
    : '性别已设为保密，不会向其他人展示';
  choose({ gender, genderVisible }, done, '性别保存失败');
}

export function setNameColour(nameColor: string): void {
  if (!mayFrom(COLOUR_LEVEL, '名称颜色需要达到 LV5 檀辉')) return;
  choose({ nameColor }, nameColor ? '名称颜色已更新' : '已恢复默认名称颜色', '颜色保存失败');
}

export function setLevelLabel(form: string | null): void {
  choose({ lvShow: form === 'name' ? 'name' : 'lv' }, '主页等级标签已切换');
}

export function clearBackground(): void {
  choose({ bgImg: '' }, '已恢复默认蓝色背景');
}
