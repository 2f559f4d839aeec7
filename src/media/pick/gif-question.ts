import { openDialog } from '../../shell/frame/dialog';

interface Answers {
  /** What becomes of the picture either way, in this place. */
  moving: string;
  still: string;
  keep(): void;
  /** Only the first frame is wanted. */
  stop(): void;
}

/** Some want a GIF for its picture only, and a moving one is many times as large. */
export function askAboutGif({ moving, still, keep, stop }: Answers): void {
  openDialog({
    title: '这是一张动图',
    desc: `保留动图：${moving}\n只发静态首帧：${still}`,
    okText: '保留动图',
    cancelText: '只发静态首帧',
    onOk: keep,
    onCancel: stop,
  });
}
