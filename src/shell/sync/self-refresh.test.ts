import { expect, test, vi } from 'vitest';
import { API } from '../../core/api';
import { Store } from '../../core/document/store';
import { refreshSelf } from './self-refresh';

vi.mock('../page/render');
vi.stubGlobal('document', { hidden: false });

test('what the member chooses while the account is on its way stays', async () => {
  Object.assign(API, { mode: 'remote', token: 'T' });
  Store.resetAccount();
  const me = Object.assign(Store.get().me, { uid: 'u1' });
  let held = '';
  vi.spyOn(API, 'me').mockImplementation(async () => {
    const sent = { uid: 'u1', name: '砚秋', gender: held };
    // The answer has left the server; then comes the tap.
    if (!held) me.gender = held = 'male';
    return sent;
  });
  await refreshSelf(true);
  expect(Store.get().me).toMatchObject({ name: '砚秋', gender: 'male' });
});
