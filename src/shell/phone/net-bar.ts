import { G } from '../../core/base/app';
import { tell } from '../../core/base/native';
import { byId } from '../../core/markup/dom';
import { toast } from '../frame/toast';
import { change, ui } from '../state/ui';
import { type NetTrouble, netTrouble, wasReachable } from './net-state';

/**
 * A line between the page and the tabs: it says when the community cannot be reached, and when requests that
 * the member waits for take long. In a chat the style sheet shows only the first.
 */
const TROUBLE: Record<NetTrouble, string> = {
  wifi: '当前 Wi-Fi 未通过系统联网验证，可能无法访问外网。点这里打开网络设置，或切换移动数据。',
  unstable: '网络连接不稳定，正在自动切换线路重试…如一直无法连接，请检查 Wi-Fi 或移动数据。',
  offline: '系统报告网络未就绪，正在尝试连接…',
};

/** Waiting shows from here on … */
const SLOW = 3000;
/** … and no longer than this, even when a request never ends. */
const GIVE_UP = 7000;

const TOAST_EVERY = 300_000;

export function updateNet(isFirst = false): void {
  const bar = byId('netBar') ?? makeBar();
  const trouble = netTrouble();
  bar.hidden = !trouble && ui.netBusy === 0;
  document.body.classList.toggle('has-net-bar', trouble !== null);
  document.body.classList.toggle('is-syncing', !trouble && !bar.hidden);
  if (bar.hidden) return;
  bar.className = trouble ? 'net-bar off' : 'net-bar loading';
  const words = trouble ? TROUBLE[trouble] : '正在同步…';
  // Written only when it changes: every write is read out to those who cannot see it.
  if (bar.textContent !== words) bar.textContent = words;

  const now = Date.now();
  if (!trouble || !isFirst || wasReachable() || now - (ui.lastNetToastAt ?? 0) <= TOAST_EVERY)
    return;
  ui.lastNetToastAt = now;
  toast('网络状态异常，正在尝试自动恢复连接');
}

function makeBar(): HTMLElement {
  const bar = document.createElement('div');
  bar.id = 'netBar';
  bar.setAttribute('role', 'status');
  bar.addEventListener('click', () => {
    if (bar.classList.contains('off')) openNetSettings();
  });
  byId('frame')?.append(bar);
  return bar;
}

export function openNetSettings(): void {
  if (!tell('openNetworkSettings')) toast('请到系统设置里检查 Wi-Fi 或移动数据');
}

/** A request that the member waits for has begun. */
export function netBegin(): void {
  ui.netBusy++;
  if (ui.netBusy === 1) {
    clearTimeout(ui.netWatchdog ?? 0);
    ui.netWatchdog = window.setTimeout(netReset, GIVE_UP);
  }
  ui.netTimer ??= window.setTimeout(() => {
    ui.netTimer = null;
    if (ui.netBusy > 0) updateNet();
  }, SLOW);
}

export function netEnd(): void {
  ui.netBusy = Math.max(0, ui.netBusy - 1);
  if (ui.netBusy === 0) netReset();
}

function netReset(): void {
  clearTimeout(ui.netTimer ?? 0);
  clearTimeout(ui.netWatchdog ?? 0);
  change({ netBusy: 0, netTimer: null, netWatchdog: null });
  updateNet();
}

Object.assign(G, { netBegin, netEnd });
