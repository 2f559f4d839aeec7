import { expect, test, vi } from 'vitest';
import { text } from '../../core/base/read';
import { Store } from '../../core/document/store';
import { leaveAccount } from '../sync/leave-account';
import { ownRecord } from './own-record';

vi.stubGlobal('HTMLInputElement', class {});
vi.stubGlobal('document', { getElementById: () => null });

test('half-written words wait for a member who was kicked out, not for one who signed out', () => {
  const words = ownRecord({ key: 'qnl.words', read: (stored) => text(stored) });
  const write = (name: string) => {
    Store.get().me.uid = name;
    words.save('写了一半');
  };
  const readAgain = (name: string) => {
    Store.get().me.uid = name;
    return words.get();
  };
  write('u1');
  leaveAccount({ isKicked: true });
  expect([readAgain('u2'), readAgain('u1')]).toEqual(['', '写了一半']);
  leaveAccount();
  expect(readAgain('u1')).toBe('');
});
