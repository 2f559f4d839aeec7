import { expect, test, vi } from 'vitest';
import { emptySeed } from '../../core/document/seed';
import { Store } from '../../core/document/store';
import type { Security } from '../../core/records';
import { renderSecurity } from './page';

test('the page opens whatever the records hold', () => {
  vi.stubGlobal('navigator', { userAgent: 'Android 14' });
  const report = vi.spyOn(console, 'error').mockReturnValue();
  Store.data = emptySeed();
  expect(renderSecurity().text).toContain('<span id="secScoreNum">100</span>');
  expect(report).not.toHaveBeenCalled();

  Store.data.me.security = { score: 80, restrictions: 7 } as unknown as Security;
  expect(renderSecurity().text).toMatch(/security-page.*重新加载安全中心/s);
  expect(report).toHaveBeenCalledOnce();
});
