/*
 * Sends a picture in one request and turns whatever goes wrong into an error with a message for
 * members. Both entry points share the same sending and retrying; they differ in the pause, the
 * fallback message and in how much of the server's own wording gets through.
 */
import { isRecord, record, text } from '../base/read';
import { connection } from '../server/connection';
import { exchange, isAway, isForeign, succeeded, TimedOut } from '../server/http';
import type { Uploaded } from './typed-uploads';
import { mayPass, UploadError, withRetries } from './upload';

const TIME = 60_000;
const FAILED = '图片上传失败，请检查网络后重试';

/** A picture that the page holds as a `data:` or `blob:` address. */
export async function uploadImage(address: string): Promise<Uploaded> {
  try {
    const picture = await (await fetch(address)).blob();
    // Awaited here, or a failed upload would slip past the catch below.
    return await sendPicture(picture, 1500, '图片上传失败');
  } catch (error) {
    // A server's "bad file" matches none of these words and gives way to the general message, as
    // does an address that cannot be fetched. Stickers skip this filter and show the server's
    // text.
    const readable =
      error instanceof UploadError && /网络|超时|上传|权限|图片|文件/.test(error.message);
    throw readable ? error : new UploadError(FAILED);
  }
}

/** A picture file as it is, so that an animated one keeps moving. */
export function uploadImageBlob(file: Blob): Promise<Uploaded> {
  return sendPicture(file, 1200, '表情上传失败');
}

function sendPicture(picture: Blob, pause: number, refusal: string): Promise<Uploaded> {
  const send = async () => {
    const { status, data } = await post(picture);
    const unread = !isRecord(data) || isForeign(data);
    // Comes before the refusal below, which is final: a 413 is not marked for another try.
    if (isAway(status) || (unread && status >= 500)) throw new UploadError(FAILED, { retry: true });
    const reply = record(data);
    if (unread || !succeeded(status) || reply.ok === false) {
      throw new UploadError(text(reply.error) || refusal);
    }
    return { ...reply, url: text(reply.url) };
  };
  // Two pauses allow three tries, so with 60 s each a picture may take about three minutes to
  // fail.
  return withRetries(send, [pause, pause], mayPass);
}

async function post(picture: Blob) {
  const request = new Request(`${connection.base}/api/media/upload`, {
    method: 'POST',
    headers: {
      'Content-Type': picture.type || 'image/jpeg',
      Authorization: `Bearer ${connection.token}`,
    },
    body: picture,
  });
  try {
    return await exchange(request, TIME);
  } catch (error) {
    const message = error instanceof TimedOut ? '图片上传超时，请检查网络后重试' : FAILED;
    throw new UploadError(message, { retry: true });
  }
}
