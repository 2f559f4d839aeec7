import { G } from './app';
import { connection, noteSignIn } from './connection';
import { listen, stop } from './event-stream';
import { offers, tell } from './native';
import { readKey, removeKey, writeKey } from './storage';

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
