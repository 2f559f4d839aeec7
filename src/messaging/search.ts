import { API } from '../core/api';
import { isRecord, listOf, number, record, text } from '../core/base/read';
import { Store } from '../core/document/store';
import { byId } from '../core/markup/dom';
import { nameOf } from '../core/readers/read-fields';
import { readUser } from '../core/readers/read-user';
import { toastError } from '../shell/frame/toast';
import { go } from '../shell/page/navigate';
import { render } from '../shell/page/render';
import { change, type FoundGroup, type Ui, ui } from '../shell/state/ui';

/** Members are found by their number or name, groups by their code or name. */
export function openSearch(): void {
  change({ searchResult: null, searched: false, friendQuery: '' });
  latest = null;
  go('addFriend');
}

/** Whoever looks at somebody they found comes back to what they searched for. */
export function forgetSearchAfter(left: AbortSignal): void {
  left.addEventListener('abort', () => {
    if (ui.stack.some(({ view }) => view === 'addFriend')) return;
    change({ friendQuery: '', searchResult: null, searched: false });
  });
}

export async function search(): Promise<void> {
  const query = byId('friendInput', HTMLInputElement)?.value.trim() ?? '';
  ui.friendQuery = query;
  ui.searched = true;
  if (!API.isRemote()) {
    ui.searchResult = { users: Store.searchUser(query), groups: knownGroups(query) };
    render();
    return;
  }
  // Only the latest search counts, and only while its page has not been left.
  const asked = Symbol(query);
  latest = asked;
  render();
  try {
    const found = readFound(await API.lookup(query));
    if (latest === asked && ui.searched) ui.searchResult = found;
  } catch (error) {
    if (latest === asked && ui.searched) toastError(error, '搜索失败');
  }
  if (latest !== asked) return;
  latest = null;
  render();
}

let latest: symbol | null = null;

export function isSearching(): boolean {
  return latest !== null;
}

function readFound(reply: unknown): NonNullable<Ui['searchResult']> {
  const { users, groups } = record(reply);
  return { users: listOf(users, readUser), groups: listOf(groups, readFoundGroup) };
}

function readFoundGroup(value: unknown): FoundGroup | null {
  if (!isRecord(value) || !text(value.id)) return null;
  const { id, name, code, members } = value;
  return { id: text(id), name: nameOf(name), code: text(code), members: number(members) };
}

function knownGroups(query: string): FoundGroup[] {
  return Store.get().chats.filter(
    ({ type, dissolved, code, name }) =>
      type === 'group' && !dissolved && code && (code === query || name.includes(query)),
  );
}
