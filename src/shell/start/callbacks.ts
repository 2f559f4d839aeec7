import { G } from '../../core/base/app';
import type { NativeShell } from '../../core/base/native';
import type { Callbacks } from '../../core/server/callbacks';
import {
  onAchievement,
  onDeviceRiskClear,
  onFlowerWallet,
  onLevel,
  onMeRefresh,
  onRisk,
} from '../events/account';
import { onKick } from '../events/kick';
import { onPenalty } from '../events/penalty';
import { onProfile } from '../events/profile';
import { onFollow, onFriend } from '../events/relations';
import { toast } from '../frame/toast';
import { openNetSettings } from '../phone/net-bar';
import { back } from './back-key';
import {
  checkUpdateNow,
  onAppPause,
  onAppResume,
  onSseError,
  onSseOpen,
  repaint,
} from './foreground';

/**
 * How the native shell and the server's events reach the app. The shell finds it on the window. Rooms add
 * their own: what happens when a message arrives stands in the room that shows it.
 */
export const QNL: Partial<Callbacks> = {
  back,
  toast,
  mediaPlaying: () => G.anyMediaPlaying?.() ?? false,
  onAppResume,
  onAppPause,
  checkUpdateNow,
  onProfile,
  onFollow,
  onAchievement,
  onFriend,
  onLevel,
  onPenalty,
  onRisk,
  onDeviceRiskClear,
  onMeRefresh,
  onFlowerWallet,
  onSseError,
  onSseOpen,
  onKick,
  openNetSettings,
};

declare module '../../core/server/callbacks' {
  interface Callbacks {
    /** The system's back key. False: the app has nothing to close, so the shell acts itself. */
    back(): boolean;
    toast(message?: unknown): void;
    mediaPlaying(): boolean;
    onAppResume(): void;
    onAppPause(): void;
    checkUpdateNow(): void;
    openNetSettings(): void;
  }
}

declare module '../../core/base/app' {
  interface App {
    /** Brings the screen up to date when the app is in front again. */
    repaint?(): void;
    /** The native shell; none in a browser. */
    QNLNative?: Partial<NativeShell>;
  }
}

declare global {
  interface Window {
    QNL?: Partial<Callbacks>;
    QNLNative?: Partial<NativeShell>;
  }
}

window.QNL = QNL;
G.QNL = QNL;
G.repaint = repaint;
if (window.QNLNative) G.QNLNative = window.QNLNative;
