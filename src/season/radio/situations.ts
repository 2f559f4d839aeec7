/** What the bar under the player says, and what its button offers. */
interface Bar {
  look: 'connecting' | 'on' | 'preview';
  /** With the server, and in the preview without it. */
  words: readonly [remote: string, local: string];
  /** The words of the button, which is hidden without any. */
  button: string;
  waits?: true;
}

const TOUCH = '需要轻触一次才能播放';
const LOADING = '音频加载中，请稍候…';
const CONNECTING = '正在连接全服收听…';
const STARTING = '正在启动本机预览…';
const PAUSED_HERE = '本机预览已暂停';

const SITUATIONS = {
  joining: { look: 'connecting', words: [CONNECTING, CONNECTING], button: '连接中', waits: true },
  connecting: { look: 'connecting', words: [CONNECTING, STARTING], button: '连接中', waits: true },
  starting: {
    look: 'connecting',
    words: ['正在加入全服收听…', STARTING],
    button: '连接中',
    waits: true,
  },
  waiting: {
    look: 'connecting',
    words: ['网络有点慢，正在缓冲全服音频…', '正在缓冲本机音频…'],
    button: '缓冲中',
    waits: true,
  },
  stalled: { look: 'connecting', words: [LOADING, LOADING], button: '缓冲中', waits: true },
  reviving: {
    look: 'connecting',
    words: ['正在继续全服收听…', '正在继续本机预览…'],
    button: '缓冲中',
  },
  playing: {
    look: 'on',
    words: ['已加入全服收听 · 实时同步中', '本机预览播放中'],
    button: '',
  },
  paused: {
    look: 'preview',
    words: ['全服已暂停 · 点此继续收听', PAUSED_HERE],
    button: '继续收听',
  },
  serverPaused: {
    look: 'preview',
    words: ['全服已暂停 · 等管理员开播', PAUSED_HERE],
    button: '继续收听',
  },
  startRefused: {
    look: 'preview',
    words: ['全服已暂停 · 等管理员开播后再收听', PAUSED_HERE],
    button: '暂停中',
  },
  gestureNeeded: { look: 'preview', words: [TOUCH, TOUCH], button: '开始收听' },
  serverUnavailable: {
    look: 'preview',
    words: ['全服暂不可用，先听本机预览', '全服暂不可用，先听本机预览'],
    button: '本机播放',
  },
  localPreview: {
    look: 'preview',
    words: ['本机预览模式 · 全服暂不可用', '本机预览模式 · 全服暂不可用'],
    button: '本机播放',
  },
} as const satisfies Record<string, Bar>;

export type Situation = keyof typeof SITUATIONS;

export function barOf(situation: Situation): Bar {
  return SITUATIONS[situation];
}
