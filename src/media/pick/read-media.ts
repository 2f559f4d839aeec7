import { sameAccount } from '../../core/server/connection';
import { toast } from '../../shell/frame/toast';
import { room } from '../../shell/page/room';

export const UNREADABLE = '图片读取失败，请换一张';

/** What makes pictures smaller. Idle phones fetch it before anybody picks one. */
const making = room(() => import('../../core/files/compress-image'));

/**
 * A picked photo as `stillOf` makes it. Null when the phone cannot read it, and its member has been told, or when
 * they have left: on a slow line its maker may come after the next member.
 */
export async function readStill(file: Blob, fullQuality?: boolean): Promise<string | null> {
  const isMine = sameAccount();
  const maker = await making.fetch().catch(() => null);
  const still = maker && (await maker.stillOf(file, fullQuality));
  if (!isMine()) return null;
  if (!still) toast(maker ? UNREADABLE : '没有加载出来，请检查网络后再试一次');
  return still;
}

/** What a film says about itself. Numbers are 0 when they are not known. */
export interface VideoMeta {
  /** Whether it could be read at all. */
  ok: boolean;
  /** In seconds. */
  duration: number;
  width: number;
  height: number;
  shortSide: number;
}

const UNREAD: VideoMeta = { ok: false, duration: 0, width: 0, height: 0, shortSide: 0 };

export async function readVideoMeta(file: Blob): Promise<VideoMeta> {
  const address = URL.createObjectURL(file);
  const video = document.createElement('video');
  video.muted = true;
  const ok = await loadsMetadata(video, address, 8000);
  const { videoWidth: width, videoHeight: height } = video;
  const meta = {
    ok,
    duration: durationOf(video),
    width,
    height,
    shortSide: Math.min(width, height),
  };
  letGo(video, address);
  return ok ? meta : UNREAD;
}

const LEAST_SIDE = 480;

/** Why a film cannot be sent; empty when it can. What it does not say of itself is no reason. */
export function videoTrouble(
  { duration, shortSide }: VideoMeta,
  longest: number,
  tooLong: string,
): string {
  if (duration > longest) return tooLong;
  return shortSide && shortSide < LEAST_SIDE ? '清晰度偏低，请选择短边 480px 以上的视频' : '';
}

/** The length of a song in seconds, 0 when it does not say. */
export async function readAudioDuration(file: Blob, patience = 6000): Promise<number> {
  const address = URL.createObjectURL(file);
  const audio = document.createElement('audio');
  const ok = await loadsMetadata(audio, address, patience);
  const duration = durationOf(audio);
  letGo(audio, address);
  return ok ? duration : 0;
}

function loadsMetadata(
  player: HTMLMediaElement,
  address: string,
  timeout: number,
): Promise<boolean> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve(false), timeout);
    const settle = (ok: boolean) => {
      clearTimeout(timer);
      resolve(ok);
    };
    player.onloadedmetadata = () => settle(true);
    player.onerror = () => settle(false);
    player.preload = 'metadata';
    player.src = address;
  });
}

/** Recordings that were cut off do not know their end. */
function durationOf({ duration }: HTMLMediaElement): number {
  return Number.isFinite(duration) ? Math.max(0, duration) : 0;
}

function letGo(player: HTMLMediaElement, address: string): void {
  player.onerror = null;
  player.removeAttribute('src');
  player.load();
  URL.revokeObjectURL(address);
}
