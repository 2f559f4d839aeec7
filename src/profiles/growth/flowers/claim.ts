import { API } from '../../../core/api';
import { type Fields, listOf } from '../../../core/base/read';
import { Store } from '../../../core/document/store';
import { readFlowerLogEntry } from '../../../core/readers/read-flowers';
import { toast } from '../../../shell/frame/toast';
import { render } from '../../../shell/page/render';
import { ui } from '../../../shell/state/ui';
import { deal } from './deal';
import { normalizeFlowerTasks } from './tasks';
import { askWallet, flowerBalance, noteBalance } from './wallet';

export async function claimFlower(key: string): Promise<void> {
  if (!key) return;
  if (!API.isRemote()) {
    claimHere(key);
    return;
  }
  await deal('claim', {
    name: `flower claim ${key}`,
    send: () => API.claimFlower(key),
    async look() {
      const wallet = await askWallet();
      const tasks = normalizeFlowerTasks(wallet.tasks);
      return tasks.some((task) => task.key === key && task.claimed) ? wallet : null;
    },
    unsure: '不确定是否已经领取，请稍后再试',
    refused: '领取失败',
    failed: () => '领取失败，请检查网络后重试',
    done: (reply) => take(key, reply),
  });
}

function claimHere(key: string): void {
  const task = ui.flowerData?.tasks?.find((one) => one.key === key);
  if (!task || task.claimed) {
    toast('这个任务今天已经领过了');
    return;
  }
  take(key, { flowers: flowerBalance() + (task.reward || 1) });
  render();
}

function take(key: string, reply: Fields): void {
  const { me } = Store.get();
  noteBalance(reply.flowers);
  if (reply.log) me.flowerLog = listOf(reply.log, readFlowerLogEntry);
  const known = ui.flowerData?.tasks ?? [];
  const tasks = reply.tasks
    ? normalizeFlowerTasks(reply.tasks)
    : known.map((task) => (task.key === key ? { ...task, claimed: true } : task));
  ui.flowerData = { ...ui.flowerData, flowers: flowerBalance(), tasks };
  if (reply.tasks) me.flowerTasks = tasks;
  Store.save();
  toast(`已领取小花，当前共有 ${flowerBalance()} 朵`);
}
