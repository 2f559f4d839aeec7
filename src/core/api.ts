import { G } from './base/app';
import { cancelUpload, sendFiles } from './files/send-files';
import { connection, isRemote, markNetFail, markNetOk } from './server/connection';
import { endpoints } from './server/endpoints';
import { listen, stop } from './server/event-stream';
import { req } from './server/request';
import { altBase, ensureReachable, init, useBase } from './server/server-address';
import { logout, syncPush } from './server/session';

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

declare module './base/app' {
  interface App {
    API?: typeof API;
  }
}
G.API = API;
