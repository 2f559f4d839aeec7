import { expect, test } from 'vitest';
import { blankChat, blankMessage } from '../core/base/blank';
import { emptySeed } from '../core/document/seed';
import { Store } from '../core/document/store';
import { isKnownMember } from './known-member';

test.each([
  ['砚秋', ['砚秋 加入了群聊'], true],
  ['砚秋', ['阿檀的猫、砚秋、小满 加入了群聊'], true],
  ['砚秋', ['阿檀的猫、砚秋 加入了群聊', '砚秋 退出了群聊'], false],
  ['砚秋', ['砚秋 退出了群聊', '砚秋 加入了群聊'], true],
  ['砚秋', ['砚秋 同学 加入了群聊', '小砚秋 加入了群聊'], false],
  ['砚秋 同学', ['小满、砚秋 同学 加入了群聊'], true],
  ['春、夏', ['春、夏、小满 加入了群聊'], true],
  ['退出江湖', ['退出江湖 加入了群聊'], true],
])('whether %s is in a group that says %j: %s', (name, lines, isMember) => {
  Store.data = emptySeed();
  Store.data.users.u7 = { uid: 'u7', name };
  const messages = lines.map((text) => ({ ...blankMessage(), uid: 'sys', text }));
  expect(isKnownMember({ ...blankChat(), messages }, 'u7')).toBe(isMember);
});
