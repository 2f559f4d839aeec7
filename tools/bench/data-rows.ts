import { esc } from '../../src/core/html';
import { richTextHTML } from '../../src/core/rich-text';
import { CHATS, MESSAGES } from './community';
import type { Desk } from './desk';
import type { Row } from './rows';

const COMMENTS = Array.from({ length: 300 }, (_, i) =>
  i % 3 ? `第 ${i} 条：副歌那句和声太好听了 👏` : `收到啦 [[表情:/media/s_${i}.png|抱抱]]`,
);

export function dataRows({ app }: Desk): Row[] {
  return [
    {
      job: `write a document of ${CHATS} chats of ${MESSAGES} messages`,
      unit: '×',
      most: 3,
      async measure() {
        return app.run(
          ({ G }, [chats, messages]) => {
            const { data: document } = G.Store;
            const [chat] = document?.chats.filter((one) => one.messages.length) ?? [];
            const [message] = chat?.messages ?? [];
            if (!document || !chat || !message) throw new Error('bench: no chat');
            const talk = Array.from({ length: messages }, (_, i) => ({ ...message, id: `m${i}` }));
            const many = Array.from({ length: chats }, (_, i) => ({
              ...chat,
              id: `c${i}`,
              messages: talk,
            }));
            const timed = (job: () => unknown): number => {
              const start = performance.now();
              job();
              return performance.now() - start;
            };
            const { chats: own } = document;
            document.chats = many;
            const bare = timed(() => JSON.stringify(document));
            const ours = timed(() => G.Store.saveNow());
            document.chats = own;
            G.Store.flush();
            return ours / bare;
          },
          [CHATS, MESSAGES] as const,
        );
      },
    },
    {
      job: `turn ${COMMENTS.length} comments into markup, against escaping them`,
      unit: '×',
      most: 30,
      async measure() {
        const timed = (turn: (text: string) => unknown): number => {
          const start = performance.now();
          for (let i = 0; i < 20; i++) for (const comment of COMMENTS) turn(comment);
          return performance.now() - start;
        };
        return timed(richTextHTML) / timed(esc);
      },
    },
  ];
}
