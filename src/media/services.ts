/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Markup } from '../core/markup/html';

export interface VideoCardOptions {
  label?: string;
  sub?: string;
  w?: number;
  h?: number;
  fit?: string;
}

export interface AudioCardOptions {
  title?: string;
  postId?: string;
  compose?: boolean;
}

declare module '../core/base/app' {
  interface App {
    /** Stops every player of the page, except while the radio's layer is open. */
    stopAudioBus?(): void;
    stopAudioIfPost?(postId: string): void;
    /** For the radio, which ends it before it begins itself. */
    PostAudio?: { stop(): void; isPlaying(): boolean };
    anyMediaPlaying?(): boolean;
    anyVideoPlaying?(): boolean;
    pauseAllVideos?(): void;
    /** Each binds what is not bound yet inside the element (the whole page when none is given). */
    bindMsgImages?(within?: ParentNode): void;
    bindVideoPlayers?(within?: ParentNode): void;
    bindAudioPlayers?(within?: ParentNode): void;
  }
}

declare global {
  interface Window {
    QNL_onAppPause?: () => void;
    QNL_onAppResume?: () => void;
    QNL_onAudioFocusLoss?: () => void;
  }
}

declare module '../shell/state/pages' {
  interface PageTools {
    videoPlayerHTML(address: string, duration: number, options?: VideoCardOptions): Markup;
    audioPlayerHTML(address: string, duration: number, options?: AudioCardOptions): Markup;
  }
}
