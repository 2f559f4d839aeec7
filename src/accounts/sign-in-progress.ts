import { elementOf } from '../core/dom';
import { html } from '../core/html';
import { showBoot } from '../shell/boot-mask';

const STAGES = [
  '正在连接服务器…',
  '正在验证账号…',
  '网络较慢，仍在登录…',
  '网络较慢，可检查网络后重试',
] as const;
const STAGE = 3000;

/** Keeps the member company until the server has answered. Returns what ends it. */
export function showProgress(): () => void {
  let passed = 0;
  setBusy(true);
  showBoot(STAGES[0]);
  const timer = setInterval(() => {
    passed++;
    showBoot(STAGES[passed] ?? STAGES[3]);
  }, STAGE);
  return () => {
    clearInterval(timer);
    setBusy(false);
  };
}

/**
 * Touches the button alone, since a repaint would take the tick out of the agreement. The page may
 * have been painted anew meanwhile, so the button is looked up each time.
 */
function setBusy(isBusy: boolean): void {
  const button = document.querySelector<HTMLButtonElement>('[data-act="do-login"]');
  if (!button) return;
  button.disabled = isBusy;
  button.classList.toggle('logging', isBusy);
  if (isBusy) button.replaceChildren(elementOf(html`<span class="spin"></span>`), '正在登录…');
  else button.textContent = '登录';
}
