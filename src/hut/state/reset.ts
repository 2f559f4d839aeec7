import { openDialog } from '../../shell/frame/dialog';
import { toast } from '../../shell/frame/toast';
import { ui } from '../../shell/state/ui';
import { repaintHut } from './repaint';
import { forgetAll } from './state';
import { leaveCopyAlone } from './sync';

const SAID_AFTER = 120;

/** Begins the hut anew on this phone. The server's copy stays, and comes back with the next visit. */
export function reset(): void {
  openDialog({
    title: '清除本机记录？',
    desc: '称呼、购物袋、冰箱、三餐和阅读记录都会重置。日记本身是内置内容，不会被删掉；操作只影响这台手机。',
    okText: '清除本机记录',
    cancelText: '取消',
    onOk() {
      forgetAll();
      leaveCopyAlone();
      ui.zhiri = { ...ui.zhiri, entering: false };
      repaintHut();
      setTimeout(() => toast('本机记录已清除，可以重新写称呼'), SAID_AFTER);
    },
  });
}
