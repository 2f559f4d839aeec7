import { openDialog } from '../../../shell/frame/dialog';

/** Tells how things stand. There is nothing to decide. */
export function openNotice(title: string, desc: string): void {
  openDialog({
    title,
    desc,
    okText: '我知道了',
    cancelText: '',
    className: 'sec-readonly-dialog',
  });
}
