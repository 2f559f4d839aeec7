import { type Fields, text } from '../base/read';
import { connection } from '../server/connection';
import { audioFile } from '../sound/audio-file';
import { toMp3 } from '../sound/mp3';
import { uploadChunked } from './chunked-upload';
import { cancelled, UploadError, type UploadOptions, uploadWhole, withRetries } from './upload';

/** The server's reply to a stored file. */
export interface Uploaded extends Fields {
  /** Where the file lies now, "/media/…"; empty when the server named no place. */
  url: string;
}

type Receiver = UploadOptions['onProgress'];

const CHUNKED_FROM = 1024 * 1024;
const READABLE = '上传失败|网络|超时|权限|文件|取消';

/** `stop` ends this upload alone. */
export function uploadVideo(
  file: Blob,
  onProgress?: Receiver,
  stop?: AbortSignal,
): Promise<Uploaded> {
  const type = /^video\//i.test(file.type) ? file.type : 'video/mp4';
  const inParts = file.size >= CHUNKED_FROM;
  const readable = `${READABLE}|视频${inParts ? '|分片|会话|空间|HTTP' : ''}`;
  return cancellable('视频上传失败，请检查网络后重试', readable, stop, async (signal) => {
    if (inParts) {
      try {
        return await uploadChunked(file, type, { name: nameOf(file), signal, onProgress });
      } catch (error) {
        if (!chunksAreLost(error)) throw error;
      }
    }
    return withRetries(
      () => uploadWhole(file, type, 600_000, { signal, onProgress }),
      [900, 900],
      (error) => /网络连接中断|超时|上传失败|HTTP (5|429)/i.test(messageOf(error)),
      signal,
    );
  });
}

/** The server cannot take parts, or has forgotten those that it had. */
function chunksAreLost(error: unknown): boolean {
  return isNoChunk(error) || /会话已过期|分片.*未上传|HTTP 404/is.test(messageOf(error));
}

function isNoChunk(error: unknown): boolean {
  return error instanceof UploadError && error.code === 'no_chunk';
}

/** A song goes up as a smaller MP3 when that saves enough. */
export function uploadAudio(
  file: Blob,
  onProgress?: Receiver,
  stop?: AbortSignal,
): Promise<Uploaded> {
  const readable = `${READABLE}|音频|分片|会话|空间`;
  return cancellable('音频上传失败，请检查网络后重试', readable, stop, async (signal) => {
    const mp3 = await toMp3(file, signal);
    if (signal.aborted) throw cancelled();
    const { body, type, name } = audioFile(file, nameOf(file), mp3);
    try {
      return await uploadChunked(body, type, { name, lanes: 2, signal, onProgress });
    } catch (error) {
      if (!isNoChunk(error)) throw error;
      return uploadWhole(body, type, 300_000, { signal, onProgress });
    }
  });
}

/**
 * One signal for all that an upload does, also for the pauses between its requests. An older upload
 * that ends leaves the handle of a newer one alone.
 */
async function cancellable(
  failure: string,
  readable: string,
  stop: AbortSignal | undefined,
  upload: (signal: AbortSignal) => Promise<Fields>,
): Promise<Uploaded> {
  const control = new AbortController();
  const abort = () => control.abort();
  connection._uploadAbort = abort;
  stop?.addEventListener('abort', abort);
  if (stop?.aborted) abort();
  try {
    const reply = await upload(control.signal);
    return { ...reply, url: text(reply.url) };
  } catch (error) {
    if (control.signal.aborted) throw cancelled();
    throw new RegExp(readable).test(messageOf(error))
      ? error
      : new UploadError(failure, { cause: error });
  } finally {
    stop?.removeEventListener('abort', abort);
    if (connection._uploadAbort === abort) connection._uploadAbort = null;
  }
}

function nameOf(file: Blob): string {
  return file instanceof File ? file.name : '';
}

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : '';
}
