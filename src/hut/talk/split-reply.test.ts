import { expect, test } from 'vitest';
import { splitChatReply } from './split-reply';

test('a long reply comes in a few bubbles of whole sentences, a short one as it was written', () => {
  const sentence = (length: number) => `${'潮'.repeat(length - 1)}。`;
  const rows: [string, string[]][] = [
    ['', []],
    [' 嗯。 \n\n\r\n 我在听。', ['嗯。', '我在听。']],
    [sentence(78), [sentence(78)]],
    [sentence(90), [sentence(90)]],
    [sentence(30) + sentence(32) + sentence(20), [sentence(30) + sentence(32), sentence(20)]],
    [`${sentence(75)}真的吗？好～`, [sentence(75), '真的吗？好～']],
    [sentence(40).repeat(5), [1, 2, 3, 4].map(() => sentence(40))],
    ['一\n二\n三\n四\n五', ['一', '二', '三', '四']],
  ];
  for (const [reply, bubbles] of rows) expect(splitChatReply(reply), reply).toEqual(bubbles);
});
