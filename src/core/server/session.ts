import { G } from '../base/app';
import { offers, tell } from '../base/native';
import { readKey, removeKey, writeKey } from '../base/storage';
import { connection, noteSignIn } from './connection';
import { listen, stop } from './event-stream';

const KEY_TOKEN = 'qnl.tk';

export function loadToken(): void {
  connection.token = readKey(KEY_TOKEN) ?? '';
}

export function keepToken(token: string): void {
  connection.token = token;
  writeKey(KEY_TOKEN, token);
}

/** The account that has just registered or signed in. */
export function startSession(token: string): void {
  noteSignIn();
  keepToken(token);
  listen();
  syncPush();
}

export function logout(): void {
  stop();
  connection.token = '';
  removeKey(KEY_TOKEN);
  syncPush();
}

/** Tells the shell's push service for whom it listens, and where. */
export function syncPush(): void {
  if (!offers('bindPush')) return;
  const settings = G.Store?.get().settings;
  tell('bindPush', settings?.notify === false ? '' : connection.token, connection.base);
  tell('setMsgSound', settings?.msgSound || 'system');
}
