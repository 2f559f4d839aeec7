import { expect, test } from 'vitest';
import { vBadge } from './verify-badge';

test('the mark says who was verified, whatever the member wrote', () => {
  const rows: [type: string, sub: string | undefined, label: string, beside: string][] = [
    ['yellow', undefined, '个人认证', ''],
    ['', undefined, '机构 / 工作室认证', ''],
    ['blue', '官方账号', '官方账号', '官方账号'],
    ['yellow', '"><b>画师\'&', 'b画师', 'b画师'],
  ];
  for (const [type, sub, label, beside] of rows) {
    const mark = vBadge('mini-v', type, sub).text;
    expect(mark).toContain(`class="vbadge ${type === 'yellow' ? type : 'blue'} mini-v"`);
    expect(mark).toContain(`data-vsub="${beside}" aria-label="${label}" title="${label}"`);
    expect(/<em class="vsub">(.*)<\/em>/.exec(mark)?.[1] ?? '').toBe(beside);
  }
});
