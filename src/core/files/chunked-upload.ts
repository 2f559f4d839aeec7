import { type Fields, flag, number, record, text } from '../base/read';
import { connection } from '../server/connection';
import { exchange, succeeded, TimedOut, uriText } from '../server/http';
import {
  cancelled,
  mayPass,
  progress,
  sendBytes,
  UploadError,
  type UploadOptions,
  withRetries,
} from './upload';
import { partsSpeed } from './upload-speed';

const PART_SIZE = 8 * 1024 * 1024;
const PART_TIME = 300_000;

export interface ChunkedOptions extends UploadOptions {
  name: string;
  /** Parts on their way at once, 6 at most. */
  lanes?: number;
}

/**
 * Sends a file in parts, so that a dropped connection costs one part and not the whole file: the
 * server opens a task, takes the parts, then joins them. Resolves with its last reply.
 */
export async function uploadChunked(
  file: Blob,
  type: string,
  { name, lanes = 4, signal, onProgress }: ChunkedOptions,
): Promise<Fields> {
  const task = await openTask({ type, size: file.size, filename: name }, signal);
  if (signal.aborted) throw cancelled();
  const uploadId = text(task.uploadId);
  const parts = partsOf(file, task);
  if (!parts.length) throw new UploadError('上传任务参数无效');

  const sending = new AbortController();
  const cancel = () => {
    sending.abort();
    ask('cancel', { uploadId }).catch(() => undefined);
  };
  signal.addEventListener('abort', cancel);
  try {
    const sent = parts.map(() => 0);
    const speed = partsSpeed();
    const send = (index: number, part: Blob) =>
      sendPart(uploadId, index, part, type, sending.signal, (bytes) => {
        sent[index] = bytes;
        const loaded = sent.reduce((sum, one) => sum + one, 0);
        onProgress?.(progress(loaded, file.size, speed(loaded)));
      });
    await inLanes(parts, Math.min(6, Math.max(1, lanes)), send, sending);

    const all = { ...progress(file.size, file.size, 0), percent: 100 };
    onProgress?.({ ...all, stage: 'complete', done: false });
    const reply = await joinParts(uploadId);
    onProgress?.({ ...all, done: true });
    return reply;
  } finally {
    signal.removeEventListener('abort', cancel);
  }
}

/**
 * The server says how many parts it expects, and how large. None when they do not make this file: too few
 * would lose its end, and parts without number the phone.
 */
function partsOf(file: Blob, task: Fields): Blob[] {
  const size = number(task.partSize) || PART_SIZE;
  const length = number(task.parts);
  const needed = Math.ceil(file.size / size);
  // Some servers count an empty part at the end.
  if (length < needed || length > needed + 1) return [];
  return Array.from({ length }, (_, i) =>
    file.slice(i * size, Math.min(file.size, (i + 1) * size)),
  );
}

/** Works through the list with so many at once. The first that fails for good stops the others. */
async function inLanes<T>(
  list: readonly T[],
  lanes: number,
  work: (index: number, one: T) => Promise<void>,
  control: AbortController,
): Promise<void> {
  const queue = list.entries();
  const lane = async () => {
    for (const [index, one] of queue) await work(index, one);
  };
  try {
    await Promise.all(Array.from({ length: lanes }, lane));
  } catch (error) {
    control.abort();
    throw error;
  }
}

function openTask(file: object, signal: AbortSignal): Promise<Fields> {
  const open = async () => {
    const { status, data } = await ask('init', file, signal);
    if (succeeded(status) && flag(data.ok) && text(data.uploadId)) return data;
    throw new UploadError(text(data.error) || '创建上传任务失败', {
      retry: isBusy(status),
      code: status === 404 || status === 405 ? 'no_chunk' : undefined,
    });
  };
  return withRetries(open, [900, 900, 900], mayPass, signal);
}

function sendPart(
  uploadId: string,
  index: number,
  part: Blob,
  type: string,
  signal: AbortSignal,
  onSent: (bytes: number) => void,
): Promise<void> {
  const path = `/api/media/upload/part?uploadId=${uriText(uploadId)}&index=${index}`;
  const send = async () => {
    const { status, data } = await sendBytes(path, part, {
      ...{ type, timeout: PART_TIME, signal, onSent, what: '分片' },
    });
    if (!succeeded(status) || data.ok === false) {
      const message = text(data.error) || `分片上传失败（HTTP ${status}）`;
      throw new UploadError(message, { retry: isBusy(status) });
    }
    onSent(part.size);
  };
  // A little apart, or all lanes would come back at the same moment.
  const pauses = [800, 1600, 3200].map((ms) => ms + Math.floor(Math.random() * 300));
  return withRetries(send, pauses, mayPass, signal);
}

/** Patient: a file whose parts have all arrived must not be lost to one dropped reply. */
function joinParts(uploadId: string): Promise<Fields> {
  const join = async () => {
    const { status, data } = await ask('complete', { uploadId });
    if (succeeded(status) && flag(data.ok) && text(data.url)) return data;
    const error = text(data.error);
    throw new UploadError(error || `上传完成确认失败（HTTP ${status}）`, {
      retry: !error || isBusy(status) || error.includes('超时'),
    });
  };
  return withRetries(join, [1600, 3200, 6400, 8000, 8000], mayPass);
}

function isBusy(status: number): boolean {
  return status >= 500 || status === 429;
}

/**
 * How long the first try may take, and the second. The line may have lost the first without a word, or be full of
 * other films; to join the parts of a long one takes the server a while.
 */
const TIMES = {
  init: [20_000, 120_000],
  complete: [120_000, 120_000],
  cancel: [20_000, 20_000],
} as const;

/** A server that stays silent is asked once more. Then nobody waits any longer. */
async function ask(
  step: keyof typeof TIMES,
  body: object,
  signal?: AbortSignal,
): Promise<{ status: number; data: Fields }> {
  let [time, next]: readonly [number, number] = TIMES[step];
  const send = () => {
    const request = new Request(`${connection.base}/api/media/upload/${step}`, {
      method: 'POST',
      headers: {
        'Content-Type': 'application/json',
        Authorization: `Bearer ${connection.token}`,
      },
      body: JSON.stringify(body),
    });
    const reply = exchange(request, time);
    time = next;
    return reply;
  };
  const isSilent = (error: unknown) => error instanceof TimedOut;
  const { status, data } = await withRetries(send, [900], isSilent, signal);
  return { status, data: record(data) };
}
