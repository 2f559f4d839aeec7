import { G } from './app';
import { connection, isRemote, markNetFail, markNetOk } from './connection';
import { endpoints } from './endpoints';
import { listen, stop } from './event-stream';
import { uploadImage, uploadImageBlob } from './picture-uploads';
import { req } from './request';
import { altBase, ensureReachable, init, useBase } from './server-address';
import { logout, syncPush } from './session';
import { cancelUpload, uploadAudio, uploadVideo } from './typed-uploads';

/** The app's only client of the community server. */
export const API = Object.assign(connection, endpoints, {
  init,
  isRemote,
  altBase,
  useBase,
  ensureReachable,
  markNetOk,
  markNetFail,
  req,
  listen,
  stop,
  logout,
  syncPush,
  uploadImage,
  uploadImageBlob,
  uploadVideo,
  uploadAudio,
  cancelUpload,
});

declare module './app' {
  interface App {
    API?: typeof API;
  }
}
G.API = API;
