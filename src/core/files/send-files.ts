import { connection } from '../server/connection';

/** What sends files is a script of its own. Idle phones fetch it before anybody picks one. */
export const bringUploads = () => import('./uploads');

type Uploads = Awaited<ReturnType<typeof bringUploads>>;

export const sendFiles: Pick<Uploads, keyof Uploads> = {
  uploadImage: async (...file) => (await bringUploads()).uploadImage(...file),
  uploadImageBlob: async (...file) => (await bringUploads()).uploadImageBlob(...file),
  uploadVideo: async (...file) => (await bringUploads()).uploadVideo(...file),
  uploadAudio: async (...file) => (await bringUploads()).uploadAudio(...file),
};

/** Ends the video or audio upload that was started last. */
export function cancelUpload(): void {
  const abort = connection._uploadAbort;
  connection._uploadAbort = null;
  abort?.();
}
