/**
 * The Android shell around the page. It offers the object `QNLNative`; in a plain browser there is
 * none. Older shells lack operations and a call may throw, so every question may go unanswered and
 * the caller then takes its way for the web.
 */
export interface NativeShell {
  readonly platform?: string;

  deviceId(): string;
  deviceName(): string;
  versionName(): string;
  versionCode(): number;

  /** Both heights are in physical pixels. */
  statusBarHeight(): number;
  navigationBarHeight(): number;
  statusBar(colour: string, darkIcons: boolean): void;
  setNavColor(colour: string, darkIcons: boolean): void;
  /** Tells the shell that the first screen is up. */
  ready(): void;
  vibrate(ms: number): void;
  tick(kind: string): void;

  /** An empty token stops the resident push service. */
  bindPush(token: string, base: string): void;
  setMsgSound(key: string): void;
  notify(title: string, body: string): void;
  clearNotify(): void;
  /** The shell raises no notice for this chat; "" for none. */
  setActiveChat(chatId: string): void;
  isForeground(): boolean;
  hasNotifyPermission(): boolean;
  requestNotifyPermission(): void;
  openNotifySettings(): void;
  notifyDiag(): string;
  testNotify(): void;

  startBgAudio(address: string, positionMs: number, title: string): void;
  /** The position in ms, negative when nothing played. */
  stopBgAudio(): number;
  setBackgroundPlay(on: boolean): void;
  audioNotify(text: string): void;
  audioNotifyStop(): void;
  setUploadActive(on: boolean): void;

  /** The shell later calls the window function of that name once, with the picture as a data URL. */
  pickImage(source: 'camera' | 'gallery', callback: string): void;
  setFilePickerMode(mode: 'audio'): void;
  saveImage(dataUrl: string): void;
  shareImage(dataUrl: string): void;

  /** True only when the text was copied. */
  copy(text: string): boolean;
  readClipboard(): string;
  openUrl(address: string): void;
  networkInfo(): string;
  openNetworkSettings(): void;
}

type Operation = Exclude<keyof NativeShell, 'platform'>;
type Answering = {
  [K in Operation]: ReturnType<NativeShell[K]> extends string | number | boolean ? K : never;
}[Operation];
type Silent = Exclude<Operation, Answering>;

/** The kind of each answer; one of another kind counts as none. */
const ANSWERS = {
  deviceId: 'string',
  deviceName: 'string',
  versionName: 'string',
  versionCode: 'number',
  statusBarHeight: 'number',
  navigationBarHeight: 'number',
  isForeground: 'boolean',
  hasNotifyPermission: 'boolean',
  notifyDiag: 'string',
  stopBgAudio: 'number',
  copy: 'boolean',
  readClipboard: 'string',
  networkInfo: 'string',
} as const satisfies Record<Answering, 'string' | 'number' | 'boolean'>;

function bridge(): Partial<NativeShell> | undefined {
  return (globalThis as { QNLNative?: Partial<NativeShell> }).QNLNative;
}

/** Whether the page runs inside the shell at this moment. */
export function inShell(): boolean {
  return Boolean(bridge());
}

export function offers(operation: Operation): boolean {
  return typeof bridge()?.[operation] === 'function';
}

/** The shell's answer, or undefined when there is none that can be used. */
export function ask<K extends Answering>(
  operation: K,
  ...input: Parameters<NativeShell[K]>
): ReturnType<NativeShell[K]> | undefined {
  const answer = call(operation, input);
  return typeof answer.value === ANSWERS[operation]
    ? (answer.value as ReturnType<NativeShell[K]>)
    : undefined;
}

/** The answer as it came, for callers that can make something of any kind. */
export function askAny(operation: Answering): unknown {
  return call(operation, []).value;
}

/** Whether the shell took the call. */
export function tell<K extends Silent>(
  operation: K,
  ...input: Parameters<NativeShell[K]>
): boolean {
  return call(operation, input).taken;
}

function call(operation: Operation, input: unknown[]): { taken: boolean; value?: unknown } {
  const shell = bridge();
  if (typeof shell?.[operation] !== 'function') return { taken: false };
  try {
    // Called on the shell itself: its operations refuse any other receiver.
    const value = (shell as Record<string, (...all: unknown[]) => unknown>)[operation]?.(...input);
    return { taken: true, value };
  } catch {
    return { taken: false };
  }
}
