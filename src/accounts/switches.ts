import { API } from '../core/api';
import { writeKey } from '../core/base/storage';
import { Store } from '../core/document/store';
import { readAccount } from '../core/readers/read-account';
import { Sfx } from '../core/sound/tap-sound';
import { pauseCommunityAudio } from '../media/post-audio';
import { toast } from '../shell/frame/toast';
import { choice } from '../shell/page/choice';
import { render } from '../shell/page/render';

/** The two sounds of a tap: this one is the page's own, the next one also the phone's. */
export function toggleTapSound(): void {
  const isOn = Sfx.toggle();
  toast(isOn ? '按键音已开启' : '按键音已关闭');
  render();
}

/** On unless it was switched off, so a switch that was never touched goes off. */
export function toggleButtonSound(): void {
  const { settings } = Store.get();
  settings.sound = settings.sound === false;
  writeKey('qnl.sfxOff', settings.sound ? '0' : '1');
  Store.save();
  render();
  toast(settings.sound ? '按钮音效已开启' : '按钮音效已关闭');
}

export function toggleBackgroundPlay(): void {
  const { settings } = Store.get();
  settings.audioBg = settings.audioBg === false;
  Store.save();
  render();
  if (!settings.audioBg) pauseCommunityAudio();
  toast(settings.audioBg ? '音频后台播放已开启' : '音频后台播放已关闭');
}

export function toggleAchievementTimes(): void {
  const isPublic = Store.get().me.achTimePublic === false;
  void showAchievementTimes(isPublic);
  toast(isPublic ? '别人可以看到你的成就获取时间' : '别人将看不到你的成就获取时间');
}

const showAchievementTimes = choice<boolean>({
  read: () => Store.get().me.achTimePublic !== false,
  show(isPublic) {
    Store.get().me.achTimePublic = isPublic;
    Store.save();
    render();
  },
  send: async (isPublic) =>
    readAccount(await API.profile({ achTimePublic: isPublic }))?.achTimePublic,
  otherwise: '设置失败',
});
