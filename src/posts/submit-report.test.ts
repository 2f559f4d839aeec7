import { expect, test, vi } from 'vitest';
import { API } from '../core/api';
import { Store } from '../core/document/store';
import type { ReportSubject } from './services';
import { submitReport } from './submit-report';

vi.mock('../shell/page/render');
vi.mock('../shell/frame/toast');

const MESSAGE = { kind: 'msg', targetId: 'd1|299', label: '', content: '滚' } as const;
const COMMENT = { ...MESSAGE, kind: 'comment' } as const;

test.each<[string, ReportSubject, ReportSubject, kept: number]>([
  ['a message twice', MESSAGE, MESSAGE, 1],
  ['what stands in its place later', MESSAGE, { ...MESSAGE, content: '去死' }, 2],
  ['a comment that was changed', COMMENT, { ...COMMENT, content: '去死' }, 1],
])('a member reports %s', async (_, first, second, kept) => {
  API.mode = 'mock';
  Store.data = null;
  Store.resetAccount();
  await submitReport(first, '引战', '');
  await submitReport(second, '引战', '');
  expect(Store.get().reports).toHaveLength(kept);
});
