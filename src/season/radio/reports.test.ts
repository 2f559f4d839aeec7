import { expect, test, vi } from 'vitest';
import { Store } from '../../core/document/store';
import { ApiError } from '../../core/server/request';

const apiPost = vi.hoisted(() => vi.fn());
vi.mock('../server', () => ({ apiPost }));

import { type Reported, sendKeptReports, sendReport } from './reports';

test('a report that waits for the network is sent by its author, whoever has signed in meanwhile', async () => {
  const { me } = Store.get();
  me.uid = 'u1';
  apiPost.mockImplementationOnce(async () => {
    me.uid = 'u2';
    throw new Error('offline');
  });
  const line = {
    kind: 'message',
    targetId: 'm1',
    title: '',
    content: '加群领奖',
    targetUid: 'u9',
    by: '',
  } satisfies Reported;
  await sendReport(line, '广告引流');

  apiPost.mockReset().mockResolvedValue({ ok: true });
  await sendKeptReports();
  expect(apiPost).not.toHaveBeenCalled();
  me.uid = 'u1';
  // Nobody has read it yet.
  apiPost.mockRejectedValueOnce(new ApiError('操作失败，请稍后重试', 429, null));
  await sendKeptReports();
  await sendKeptReports();
  await sendKeptReports();
  expect(apiPost).toHaveBeenCalledTimes(2);
});
