import { API } from '../core/api';
import { flag, isRecord, listOf, record, text } from '../core/base/read';
import { sameAccount } from '../core/server/connection';
import { toast } from '../shell/frame/toast';
import { belongings } from '../shell/state/belongings';

/** A sticker of the community, made by a member and approved by the team. */
export interface Sticker {
  id: string;
  url: string;
  name: string;
  animated: boolean;
}

interface Pool {
  list: Sticker[];
  /** The account's own ones that have not been approved yet. */
  waiting: string[];
}

let cache: Pool | null = null;
let loading: Promise<void> | null = null;

export function stickerPool(): Pool | null {
  return cache;
}

export function isLoadingStickers(): boolean {
  return loading !== null;
}

/** Fetches the pool once a run. After a failure the next call tries again. */
export function loadStickers(): Promise<void> {
  if (cache) return Promise.resolve();
  if (loading) return loading;
  const run = fetchPool().finally(() => {
    // The next member may be waiting for theirs by now.
    if (loading === run) loading = null;
  });
  loading = run;
  return run;
}

/** An upload has changed the pool. */
export function reloadStickers(): Promise<void> {
  cache = null;
  return loadStickers();
}

async function fetchPool(): Promise<void> {
  const isMine = sameAccount();
  try {
    // The demonstration has no community, and so no stickers.
    const { list, mine } = record(API.isRemote() ? await API.stickers() : null);
    if (!isMine()) return;
    cache = { list: listOf(list, readSticker), waiting: listOf(mine, readWaiting) };
  } catch {
    if (isMine()) toast('表情池加载失败，请检查网络');
  }
}

function readSticker(value: unknown): Sticker | null {
  if (!isRecord(value) || !text(value.url)) return null;
  const { id, url, name, animated } = value;
  return { id: text(id), url: text(url), name: text(name), animated: flag(animated) };
}

function readWaiting(value: unknown): string | null {
  const { url, status } = record(value);
  return status === 'approved' ? null : text(url) || null;
}

belongings.push(() => {
  cache = null;
  loading = null;
});
