/**
 * The app's first lines, built into a small file of their own: while the large one is still on its way, the
 * server is already asked for what the first screens show. The longer reply goes first.
 */
import './core/base/older-phones';

import { connection } from './core/server/connection';
import { keepEarly } from './core/server/early-replies';
import { req } from './core/server/request';
import { findServer } from './core/server/server-address';

findServer();
if (connection.base && connection.token) {
  for (const path of ['/api/posts', '/api/me']) keepEarly(path, req(path));
}
