import { tell } from '../core/base/native';
import { Store } from '../core/document/store';
import { playMsgSound } from '../messaging/message-sound';
import { openSheet } from '../shell/frame/sheet';
import { toast } from '../shell/frame/toast';
import { render } from '../shell/page/render';

const SOUNDS: readonly { key: string; name: string; about: string }[] = [
  { key: 'system', name: '系统默认', about: '跟随手机通知声音' },
  { key: 'ding', name: '清脆叮咚', about: '两声上扬的叮咚' },
  { key: 'chime', name: '三音和弦', about: '三段柔和和弦' },
  { key: 'pop', name: '短促气泡', about: '轻快的气泡音' },
  { key: 'soft', name: '轻柔提示', about: '不刺耳的低音量' },
  { key: 'none', name: '静音（只震动）', about: '不响铃，仍保留通知' },
];

export function msgSoundLabel(key: string | undefined): string {
  return SOUNDS.find((sound) => sound.key === key)?.name ?? '系统默认';
}

export function chooseMessageSound(): void {
  const current = Store.get().settings.msgSound || 'system';
  openSheet({
    title: '新消息提示音',
    items: SOUNDS.map(({ key, name, about }) => ({
      label: key === current ? `${name}  · 当前` : name,
      sub: about,
      icon: 'music',
      onClick: () => useSound(key),
    })),
  });
}

function useSound(key: string): void {
  Store.get().settings.msgSound = key;
  Store.save();
  tell('setMsgSound', key);
  playMsgSound(key);
  toast(key === 'none' ? '已设为静音，只保留通知和震动' : `提示音已切换：${msgSoundLabel(key)}`);
  render();
}
