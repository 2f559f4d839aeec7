import { type Fields, isRecord, listOf, record, text } from '../../../core/base/read';
import { type Item, KINDS, type Kind } from './catalogue';

/** The first of these fields that says something. */
function firstText(of: Fields, names: readonly string[]): string {
  for (const name of names) {
    const found = text(of[name]);
    if (found) return found;
  }
  return '';
}

function firstPresent(of: Fields, names: readonly string[]): unknown {
  return names.map((name) => of[name]).find((value) => value !== undefined && value !== null);
}

/** No more pieces are read, for a wardrobe is painted whole. */
const MOST = 300;

/** What there is to wear, in the server's order; the app's own list when it names nothing. */
export function readCatalogue(kind: Kind, reply: Fields): readonly Item[] {
  const { list, id: ids, fallback } = KINDS[kind];
  const sent = listOf(firstPresent(reply, list), (entry) => (isRecord(entry) ? entry : null), MOST);
  const items = sent.map((entry, i): Item => {
    const id = firstText(entry, ids) || `${kind}_${i}`;
    const known = fallback.find((one) => one.id === id);
    return {
      id,
      name: firstText(entry, ['name', 'title']) || known?.name || id,
      group: firstText(entry, ['group', 'category', 'type']) || known?.group || 'other',
      condition:
        firstText(entry, ['condition', 'unlock', 'desc', 'requirement']) || known?.condition || '',
      style: firstText(entry, ['style', 'ring']) || known?.style || id,
    };
  });
  return items.length ? items : fallback;
}

/** A list of ids or of records, or a record that says yes to some ids. */
export function normalizeOwned(kind: Kind, reply: Fields): Set<string> {
  const sent = firstPresent(reply, KINDS[kind].owned);
  if (!Array.isArray(sent)) {
    const said = record(sent);
    return new Set(Object.keys(said).filter((id) => said[id]));
  }
  return new Set(
    listOf(sent, (one) => (isRecord(one) ? firstText(one, ['id', 'key']) : text(one)) || null),
  );
}

/** The id of what is worn; empty when there is none. */
export function normalizeEquipped(kind: Kind, reply: Fields): string {
  const sent = firstPresent(reply, ['equipped', kind, 'equippedFrame', 'current']);
  return isRecord(sent) ? firstText(sent, ['id', 'key', 'frameId']) : text(sent);
}
