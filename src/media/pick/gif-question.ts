import { openDialog } from '../../shell/dialog';
import { readStill } from './read-media';

interface Answers {
  /** What becomes of the picture either way, in this place. */
  moving: string;
  still: string;
  keep(): void;
  /** Gets the first frame as a data address. Not called when there is none to be had. */
  stop(frame: string): void;
}

/** Some want a GIF for its picture only, and a moving one is many times as large. */
export function askAboutGif(file: File, { moving, still, keep, stop }: Answers): void {
  openDialog({
    title: '这是一张动图',
    desc: `保留动图：${moving}\n只发静态首帧：${still}`,
    okText: '保留动图',
    cancelText: '只发静态首帧',
    onOk: keep,
    onCancel: () => void readStill(file).then((frame) => frame && stop(frame)),
  });
}
