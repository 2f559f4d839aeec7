/*
 * Builds the settings page from the hut's present state, without changing anything itself. The
 * first list holds rows with a control inside them, the second holds rows that are buttons as a
 * whole. The controls only carry action names, and a new value shows once the page is drawn again.
 */
import { type ActionName, act } from '../core/markup/act';
import { type Child, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { info } from './coins/wallet';
import { skyNow, weatherLine } from './day/weather';
import { hutIcon } from './icons';
import { countList } from './kitchen/inventory';
import { keyed, paneHTML } from './parts';
import { musicLabel } from './sound/music-slots';
import { ensure } from './state/state';

export function settingsPage(): Markup {
  const hut = ensure();
  const { settings, fridge, meals } = hut;
  const seen = skyNow(hut);
  // A known sky wins over an old error. Without one, "denied" says that location is off, and any
  // other case, with an error or without, invites a tap to locate again.
  const sky = seen
    ? weatherLine(seen)
    : hut.weatherError === 'denied'
      ? '未开启定位'
      : '点此重新定位';
  return paneHTML(
    { title: '小屋设置', sub: '声音、天气和本机记录', back: ['zhiri-room', '回到小屋'] },
    html`
      <div class="scroll zhiri-pane">
        <div class="list inset">
          ${soundHTML(hutIcon('sound'), '小屋音效', '翻书、开关冰箱、结算和吃饭的声音', switchHTML('sfx', settings.sfx, '小屋音效'))}
          ${soundHTML(icon('music'), '背景音乐', '仅保留 2 首经典曲目循环；同一时刻只放一路，进入其它页面自动停下', switchHTML('bgm', settings.bgm, '背景音乐'))}
          ${soundHTML(hutIcon('clock'), '曲目时段', '按房间时间对应经典曲目，也可以手动指定时段', html`<button type="button" class="btn small"${act('zhiri-music-mode')}>${musicLabel(settings)}</button>`)}
        </div>
        <div class="list inset">
          ${linkHTML('zhiri-weather', icon('location'), '定位与天气', sky)}
          ${linkHTML('zhiri-rename', icon('edit'), '改称呼', `现在叫「${info().name}」`)}
          ${linkHTML('zhiri-ai', icon('message'), '微聊 / AI 聊天', '已开放 · 今日次数与购买')}
          ${linkHTML('zhiri-phone', hutIcon('phone'), '手机', '小卖部 · 购物袋 · 微聊')}
          ${linkHTML('zhiri-fridge', hutIcon('fridge'), '冰箱', `${countList(fridge)} 样东西 · 今天吃了 ${Object.keys(meals).length} 顿`)}
        </div>
        <p class="zhiri-note">日记隔两三天才写一篇。已经写下的会留在本子里，没写到的不会提前摆出来。</p>
      </div>`,
  );
}

/**
 * The row itself is a plain div, since its control is a button and buttons must not be nested.
 */
function soundHTML(drawing: Markup, title: string, words: string, control: Child): Markup {
  return html`<div class="row zhiri-set">${drawing}<span class="row-main"><b>${title}</b><small>${words}</small></span>${control}</div>`;
}

/**
 * Both switches share the action zhiri-setting; the key in data-key tells them apart, and has to
 * be the name of the field in settings that toggleSetting flips.
 */
function switchHTML(key: 'sfx' | 'bgm', on: boolean, label: string): Markup {
  // String spells out "false", because aria-checked needs the word for a switch that is off.
  return html`<button type="button" class="switch ${on && 'on'}" role="switch" aria-checked="${String(on)}" aria-label="${label}"${keyed('zhiri-setting', key)}></button>`;
}

/**
 * The whole row is the button here, so the value at its end can only be text, not another control.
 */
function linkHTML(action: ActionName, drawing: Markup, title: string, value: string): Markup {
  return html`<button type="button" class="row zhiri-set"${act(action)}>${drawing}<span class="row-main"><b>${title}</b></span><span class="row-val">${value}</span>${icon('chevronRight', 'chev')}</button>`;
}
