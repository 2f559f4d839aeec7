import { type Fields, parseJson, record, text } from '../base/read';
import { connection } from '../server/connection';
import { succeeded, wait } from '../server/http';
import { wholeSpeed } from './upload-speed';

/** How far an upload is. */
export interface UploadProgress {
  loaded: number;
  total: number;
  /** Bytes a second. */
  speed: number;
  percent: number;
  /** Every byte is on the server, which now joins the parts. */
  stage?: 'complete';
  /** True once the server has stored the file. */
  done?: boolean;
}

export interface UploadOptions {
  /** Ends the upload. */
  signal: AbortSignal;
  onProgress?: ((progress: UploadProgress) => void) | undefined;
}

export class UploadError extends Error {
  /** The same bytes may well arrive next time. */
  retry = false;
  /** "no_chunk": the server takes files only whole. */
  code: 'no_chunk' | 'aborted' | undefined;

  constructor(message: string, more: Partial<Pick<UploadError, 'retry' | 'code' | 'cause'>> = {}) {
    super(message);
    Object.assign(this, more);
  }
}

export function cancelled(): UploadError {
  return new UploadError('上传已取消', { code: 'aborted' });
}

/** One request with the raw bytes of a whole file. Resolves with the server's reply. */
export async function uploadWhole(
  file: Blob,
  type: string,
  timeout: number,
  { signal, onProgress }: UploadOptions,
): Promise<Fields> {
  const speed = wholeSpeed();
  const { status, data } = await sendBytes('/api/media/upload', file, {
    type,
    timeout: timeout || 600_000,
    signal,
    onSent: (loaded) => onProgress?.(progress(loaded, file.size, speed(loaded))),
  });
  if (!succeeded(status) || data.ok === false) {
    throw new UploadError(text(data.error) || `上传失败（HTTP ${status}）`);
  }
  if (file.size) onProgress?.({ ...progress(file.size, file.size, 0), done: true });
  return data;
}

export function progress(loaded: number, total: number, speed: number): UploadProgress {
  const percent = total ? Math.min(100, (100 * loaded) / total) : 0;
  return { loaded, total, speed, percent };
}

interface Sending {
  type: string;
  timeout: number;
  signal: AbortSignal;
  onSent(bytes: number): void;
  /** What the member reads as the thing that took too long. */
  what?: string;
}

/**
 * Browsers keep six connections to a server. One is for events, and one stays free for what is said while files
 * are on their way: on a slow line it would wait for minutes, and so would the next film for its start.
 */
const MOST = 4;
let sending = 0;
const waiting = new Set<() => void>();

export async function sendBytes(...sent: Parameters<typeof post>): ReturnType<typeof post> {
  const [, , { signal }] = sent;
  while (sending >= MOST && !signal.aborted) await untilOneEnds(signal);
  if (signal.aborted) throw cancelled();
  sending++;
  try {
    return await post(...sent);
  } finally {
    sending--;
    for (const wake of waiting) wake();
  }
}

function untilOneEnds(signal: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    const wake = (): void => {
      waiting.delete(wake);
      signal.removeEventListener('abort', wake);
      resolve();
    };
    waiting.add(wake);
    signal.addEventListener('abort', wake);
  });
}

/** Not by fetch, which cannot tell how much has left the phone. */
function post(
  path: string,
  bytes: Blob,
  { type, timeout, signal, onSent, what = '' }: Sending,
): Promise<{ status: number; data: Fields }> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const abort = () => request.abort();
    request.open('POST', connection.base + path);
    request.timeout = timeout;
    request.setRequestHeader('Content-Type', type);
    request.setRequestHeader('Authorization', `Bearer ${connection.token}`);
    request.upload.onprogress = (event) => onSent(event.loaded);
    request.onload = () =>
      resolve({ status: request.status, data: record(parseJson(request.responseText)) });
    request.onerror = () =>
      reject(new UploadError('网络连接中断，请检查网络后重试', { retry: true }));
    request.ontimeout = () =>
      reject(new UploadError(`${what}上传超时，请检查网络后重试`, { retry: true }));
    request.onabort = () => reject(cancelled());
    request.onloadend = () => signal.removeEventListener('abort', abort);
    signal.addEventListener('abort', abort);
    request.send(bytes);
  });
}

/** Repeats what fails, after each of the pauses once, as long as that makes sense. */
export async function withRetries<T>(
  attempt: () => Promise<T>,
  pauses: readonly number[],
  worthwhile: (error: unknown) => boolean,
  signal?: AbortSignal,
): Promise<T> {
  for (const pause of pauses) {
    try {
      return await attempt();
    } catch (error) {
      if (!worthwhile(error)) throw error;
    }
    await wait(pause);
    if (signal?.aborted) throw cancelled();
  }
  return attempt();
}

/** A refusal that may pass, or a lost connection, which fetch tells by a TypeError. */
export function mayPass(error: unknown): boolean {
  return error instanceof UploadError ? error.retry : error instanceof TypeError;
}
