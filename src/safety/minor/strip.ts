/*
 * Keeps one button on the page that shows the protection and leads to the zone. `showStrip` may
 * run again and again: it reads the record, finds or creates the button, and repaints it.
 */
import { act } from '../../core/markup/act';
import { byId, elementOf } from '../../core/markup/dom';
import { html } from '../../core/markup/html';
import { paint } from '../../core/markup/paint';
import { protection } from './record';

const GUARDIAN = {
  title: '未成年人模式已开启',
  line: '自愿支持、AI 聊天、点歌上传与外部群入口已关闭',
  lead: '管理',
};
const FORCED = {
  title: '未成年人保护 · 平台强制开启',
  line: '该模式不能自行退出，如认为误判可在专区内申诉',
  lead: '查看',
};

/** Tells on every page that the protection is on, and leads to it. */
export function showStrip(): void {
  const { on, forced } = protection.get();
  // Created only while the mode is on. Once there it stays, and switching off just takes its class
  // away.
  const strip = byId('minorBar') ?? (on ? putUp() : null);
  if (!strip) return;
  strip.classList.toggle('on', on);
  strip.classList.toggle('forced', forced);
  const { title, line, lead } = forced ? FORCED : GUARDIAN;
  paint(strip, html`<i>盾</i><span><b>${title}</b><small>${line}</small></span><em>${lead}</em>`);
}

function putUp(): HTMLElement | null {
  const strip = elementOf(
    html`<button type="button" id="minorBar" class="minor-bar" ${act('minor-zone')}></button>`,
  );
  // Without a frame nothing is attached, the lookup gives null, and a later call tries again.
  byId('frame')?.append(strip);
  return byId('minorBar');
}
