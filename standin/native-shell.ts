import type { NativeShell } from '../src/core/base/native';

/** What a test can look at and change: `window.nativeShell` on a page inside this shell. */
export interface ShellState {
  readonly calls: { name: string; input: unknown[] }[];
  /** Notices that the phone shows: the shell raises none while the app is on the screen. */
  notices: { title: string; body: string }[];
  /** Answers that replace the phone's own, by operation. */
  readonly answers: Record<string, unknown>;
  clipboard: string;
  foreground: boolean;
  /** The picture that the camera takes and the gallery offers. */
  picture: string;
}

export interface ShellOptions {
  deviceId: string;
  /** Of the installed app. */
  version: string;
  /** Operations that this older shell lacks. */
  without?: readonly string[];
  picture?: string;
}

/**
 * The Android shell as the page sees it. Runs in the page, before its scripts, so it may use
 * nothing from outside itself.
 */
export function installNativeShell({
  deviceId,
  version,
  without = [],
  picture = '',
}: ShellOptions): void {
  const page = globalThis as unknown as {
    QNLNative?: object;
    nativeShell?: ShellState;
    [callback: string]: unknown;
  };
  const state: ShellState = {
    calls: [],
    notices: [],
    answers: {},
    clipboard: '',
    foreground: true,
    picture,
  };
  let pushToken = '';
  let permission = true;
  let activeChat = '';
  let playing: { position: number; since: number } | null = null;
  const nothing = () => {};

  const shell: NativeShell = {
    platform: 'android',
    deviceId: () => deviceId,
    deviceName: () => '岚汐测试机',
    versionName: () => version,
    versionCode: () => 132,

    statusBarHeight: () => 24 * devicePixelRatio,
    navigationBarHeight: () => 16 * devicePixelRatio,
    statusBar: nothing,
    setNavColor: nothing,
    ready: nothing,
    vibrate: nothing,
    tick: nothing,

    bindPush(token) {
      pushToken = token;
    },
    setMsgSound: nothing,
    notify(title, body) {
      // A notice of the page does not say of which chat it is. With one on the screen it may be that one's.
      if (!state.foreground && permission && !activeChat) state.notices.push({ title, body });
    },
    clearNotify() {
      state.notices = [];
    },
    setActiveChat(chatId) {
      activeChat = chatId;
    },
    isForeground: () => state.foreground,
    hasNotifyPermission: () => permission,
    requestNotifyPermission() {
      permission = true;
    },
    openNotifySettings: nothing,
    notifyDiag: () =>
      JSON.stringify({ permission, service: pushToken !== '', token: pushToken !== '' }),
    testNotify() {
      state.notices.push({ title: '岚汐', body: '这是一条测试通知' });
    },

    startBgAudio(_address, position) {
      playing = { position, since: Date.now() };
    },
    stopBgAudio() {
      const position = playing ? playing.position + Date.now() - playing.since : -1;
      playing = null;
      return position;
    },
    setBackgroundPlay: nothing,
    audioNotify: nothing,
    audioNotifyStop: nothing,
    setUploadActive: nothing,

    pickImage(_source, callback) {
      setTimeout(() => (page[callback] as ((data: string) => void) | undefined)?.(state.picture));
    },
    setFilePickerMode: nothing,
    saveImage: nothing,
    shareImage: nothing,

    copy(text) {
      state.clipboard = text;
      return true;
    },
    readClipboard: () => state.clipboard,
    openUrl: nothing,
    networkInfo: () => JSON.stringify({ wifi: true, validated: navigator.onLine }),
    openNetworkSettings: nothing,
  };

  const operations = Object.entries(shell).filter(([name]) => !without.includes(name));
  page.nativeShell = state;
  page.QNLNative = Object.fromEntries(
    operations.map(([name, operation]) => [
      name,
      typeof operation !== 'function'
        ? operation
        : (...input: never[]) => {
            state.calls.push({ name, input });
            const own = (operation as (...all: never[]) => unknown)(...input);
            return name in state.answers ? state.answers[name] : own;
          },
    ]),
  );
}
