/** What this room offers to the floors below it, and to rooms that it knows itself. */
import type { Markup } from '../core/html';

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

declare module '../core/app' {
  interface App {
    /** Stops every player of the page, except while the radio's layer is open. */
    stopAudioBus?(): void;
    /** Pauses post audio as the member would: it does not resume by itself. */
    pauseCommunityAudio?(): void;
    stopAudioIfPost?(postId: string): void;
    stopComposeAudioPreview?(): void;
    /** Whether the song of this post plays, or any. */
    postAudioPlaying?(postId?: string): boolean;
    /** For the radio, which ends it before it begins itself. */
    PostAudio?: { stop(): void; isPlaying(): boolean };
    anyMediaPlaying?(): boolean;
    anyVideoPlaying?(): boolean;
    anyVideoStarted?(): boolean;
    anyVideoStartedNearView?(): boolean;
    pauseAllVideos?(): void;
    /** Each binds what is not bound yet inside the element (the whole page when none is given). */
    bindMsgImages?(within?: ParentNode): void;
    bindVideoPlayers?(within?: ParentNode): void;
    bindAudioPlayers?(within?: ParentNode): void;
    /** While a post is on its way, the phone lets the page live on. */
    setNativeUploadActive?(on: boolean): void;
  }
}

declare global {
  interface Window {
    QNL_onAppPause?: () => void;
    QNL_onAppResume?: () => void;
    QNL_onAudioFocusLoss?: () => void;
  }
}

declare module '../shell/pages' {
  interface PageTools {
    videoPlayerHTML(address: string, duration: number, options?: VideoCardOptions): Markup;
    audioPlayerHTML(address: string, duration: number, options?: AudioCardOptions): Markup;
  }
}
