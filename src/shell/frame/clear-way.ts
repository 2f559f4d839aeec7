import { openDialog } from './dialog';
import { layers } from './layers';

/**
 * For a page that has to be seen: the screens that lie over the pages give way. The member is asked first
 * where that would cost them something, such as a game or half-written words.
 */
export function clearWay(open: () => void): void {
  const stakes = new Set(layers.map((layer) => layer.atStake?.()).filter(Boolean));
  if (!stakes.size) {
    giveWay();
    open();
    return;
  }
  openDialog({
    title: '要离开这里吗？',
    desc: [...stakes].join('\n'),
    okText: '离开',
    cancelText: '留在这里',
    danger: true,
    onOk() {
      giveWay();
      open();
    },
  });
}

/** A dialog over the page itself may bring news of its own, and stays. */
function giveWay(): void {
  const lowest = layers.findIndex((layer) => layer.isScreen || layer.atStake?.());
  if (lowest < 0) return;
  for (const layer of layers.slice(lowest).reverse()) (layer.giveWay ?? layer.close)();
}
