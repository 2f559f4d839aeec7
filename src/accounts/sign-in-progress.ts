import { showBoot } from '../shell/start/boot-mask';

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
  showBoot(STAGES[0]);
  const timer = setInterval(() => {
    passed++;
    showBoot(STAGES[passed] ?? STAGES[3]);
  }, STAGE);
  return () => clearInterval(timer);
}
