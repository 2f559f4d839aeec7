import { API } from '../../../core/api';
import { G } from '../../../core/base/app';
import { record, text } from '../../../core/base/read';
import { Store } from '../../../core/document/store';
import { sameAccount } from '../../../core/server/connection';
import { refusalOf } from '../../../core/server/request';
import { toast } from '../../../shell/frame/toast';
import { once } from '../../../shell/page/once';
import { belongings } from '../../../shell/state/belongings';
import { inTurn } from '../../in-turn';
import { ownLevel } from '../levels/own-level';
import { type Item, KINDS, type Kind } from './catalogue';
import { demoWardrobe } from './demo';
import { normalizeEquipped, normalizeOwned, readCatalogue } from './read-catalogue';
import { decorEquipped, persistTestDecor, testDecor } from './worn';

/** What there is of one kind, and what the account has of it. */
interface Bucket {
  catalog: readonly Item[];
  owned: Set<string>;
  equipped: string;
}

const empty = (): Bucket => ({ catalog: [], owned: new Set(), equipped: '' });

/** Kept between two openings of the panel, but not for the next account. */
export const wardrobe: Record<Kind, Bucket> = { frame: empty(), title: empty() };

/** What went wrong with the last item that was to be put on, by `nameOf`. */
export const trouble = { of: '', words: '' };

belongings.push(() => {
  Object.assign(wardrobe, { frame: empty(), title: empty() });
  trouble.of = '';
});

export function nameOf(kind: Kind, { id }: Item): string {
  return `${kind}:${id}`;
}

/** The server's list may lag behind a level that has just been reached. */
export function owns(kind: Kind, { id, group }: Item): boolean {
  const { owned, equipped } = wardrobe[kind];
  if (G.TEST_ALL_FRAMES || owned.has(id) || id === equipped) return true;
  if (kind !== 'frame' || group !== 'level') return false;
  const { me } = Store.get();
  const level = me.level || me.lv || ownLevel().lv;
  return (id === 'lv2' && level >= 2) || (id === 'lv4' && level >= 4);
}

export function wornItem(kind: Kind): Item | undefined {
  const { catalog, equipped } = wardrobe[kind];
  return catalog.find(({ id }) => id === equipped) ?? catalog[0];
}

export async function loadBucket(kind: Kind): Promise<void> {
  const { path, fallback } = KINDS[kind];
  const isMine = sameAccount();
  const { equipped: before } = wardrobe[kind];
  try {
    const reply = API.isRemote()
      ? record(await API.req(path, { silent: true, timeout: 12_000 }))
      : demoWardrobe(kind);
    if (!isMine()) return;
    const catalog = readCatalogue(kind, reply);
    const equipped = normalizeEquipped(kind, reply) || (catalog[0]?.id ?? '');
    const { equipped: now } = wardrobe[kind];
    wardrobe[kind] = { catalog, owned: normalizeOwned(kind, reply), equipped };
    // What was put on while the reply was under way is newer.
    if (now !== before) putOn(kind, now);
  } catch {
    if (!isMine()) return;
    const bucket = wardrobe[kind];
    if (!bucket.catalog.length) {
      Object.assign(bucket, { catalog: fallback, equipped: fallback[0]?.id });
    }
    toast('装饰目录暂时没同步上，已先显示本地目录');
  }
  if (G.TEST_ALL_FRAMES) applyTestEquipped(kind);
}

/** What a test build has tried on stays on, whatever the server says. */
function applyTestEquipped(kind: Kind): void {
  const { id, key } = record(testDecor()[kind]);
  putOn(kind, text(id) || text(key));
}

function putOn(kind: Kind, id: string): void {
  if (!id) return;
  wardrobe[kind].equipped = id;
  wardrobe[kind].owned.add(id);
}

const queues: Record<Kind, Promise<unknown>> = {
  frame: Promise.resolve(),
  title: Promise.resolve(),
};

/** Puts an item on. Until the server has agreed, the account wears what it wore. */
export const equip = once(async (isMine, kind: Kind, id: string) => {
  const item = wardrobe[kind].catalog.find((one) => one.id === id);
  if (!item) return;
  trouble.of = '';
  if (G.TEST_ALL_FRAMES) {
    wear(kind, item.id, item);
    return;
  }
  try {
    const turn = inTurn(queues[kind], () => ask(kind, item));
    queues[kind] = turn;
    const agreed = await turn;
    if (!isMine()) return;
    const tried = testDecor();
    if (tried[kind]) persistTestDecor({ ...tried, [kind]: undefined });
    wear(kind, agreed, item);
  } catch (error) {
    if (!isMine()) return;
    Object.assign(trouble, { of: nameOf(kind, item), words: errText(error) });
    toast(trouble.words);
  }
});

async function ask(kind: Kind, item: Item): Promise<string> {
  if (!API.isRemote()) return item.id;
  const { path, request } = KINDS[kind];
  const reply = record(
    await API.req(`${path}/equip`, {
      method: 'POST',
      body: request(item.id),
      silent: true,
      timeout: 15_000,
    }),
  );
  const refusal = text(reply.error);
  if (refusal) throw new Error(refusal);
  return normalizeEquipped(kind, reply) || item.id;
}

/** The server has the last word on what is worn. */
function wear(kind: Kind, id: string, tapped: Item): void {
  putOn(kind, id);
  const item = wardrobe[kind].catalog.find((one) => one.id === id) ?? tapped;
  decorEquipped(kind, item);
  toast(`已装备「${item.name}」`);
}

function errText(error: unknown): string {
  const { status, data } = refusalOf(error);
  if (status === 401) return '登录后查看装饰';
  const said = text(data.error);
  if (/^[\u4e00-\u9fa5]/.test(said)) return said;
  return (error instanceof Error && error.message) || '操作失败，请稍后重试';
}
