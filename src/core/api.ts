import { G } from './app';
import { connection, isRemote, markNetFail, markNetOk } from './connection';
import { endpoints } from './endpoints';
import { listen, stop } from './event-stream';
import { req } from './request';
import { cancelUpload, sendFiles } from './send-files';
import { altBase, ensureReachable, init, useBase } from './server-address';
import { logout, syncPush } from './session';

/** The app's only client of the community server. */
export const API = Object.assign(connection, endpoints, sendFiles, {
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
  cancelUpload,
});

declare module './app' {
  interface App {
    API?: typeof API;
  }
}
G.API = API;
