import { G } from '../../../core/base/app';
import { attempt } from '../../../core/base/attempt';
import { record } from '../../../core/base/read';
import { readStored, writeStored } from '../../../core/base/storage';
import { Store } from '../../../core/document/store';
import { pages } from '../../../shell/state/pages';
import type { Kind } from './catalogue';

/** What test builds wear without asking the server, so that it outlives the next word of it. */
const TEST_DECOR = 'qnl.testDecor';

interface Worn {
  id: string;
  name: string;
  style?: string;
  resource?: string;
}

/** The account wears it from now on, or nothing; every face and name on the screen follows. */
export function decorEquipped(kind: Kind, item: Worn | null): void {
  const { me } = Store.get();
  if (!item) me[kind] = null;
  else {
    const { id, name, style = '', resource = '' } = item;
    if (kind === 'frame') me.frame = { id, name, style, resource };
    else me.title = { key: id, name, resource };
  }
  Store.save();
  if (G.TEST_ALL_FRAMES) persistTestDecor({ frame: me.frame ?? null, title: me.title ?? null });
  attempt(() => pages.refreshVisibleDecor?.());
}

export function testDecor(): Readonly<Record<string, unknown>> {
  return record(readStored(TEST_DECOR));
}

export function persistTestDecor(decor: object): void {
  writeStored(TEST_DECOR, decor);
}
