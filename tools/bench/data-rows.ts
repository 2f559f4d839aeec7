import { richTextHTML } from '../../src/core/markup/rich-text';
import type { Chat } from '../../src/core/records';
import { CHATS, MESSAGES } from './community';
import type { Desk } from './desk';
import type { Job } from './phone';
import type { Row } from './rows';

const COMMENTS = Array.from({ length: 300 }, (_, i) =>
  i % 3 ? `第 ${i} 条：副歌那句和声太好听了 👏` : `收到啦 [[表情:/media/s_${i}.png|抱抱]]`,
);

const ROUNDS = 100;

export function dataRows({ app }: Desk): Row[] {
  return [
    {
      job: `write a document of ${CHATS} chats of ${MESSAGES} messages`,
      unit: '×',
      most: 3,
      async measure() {
        await app.run(holdManyMessages, [CHATS, MESSAGES]);
        const cost = await app.run(({ G }) => {
          const timed = (job: () => unknown): number => {
            const start = performance.now();
            job();
            return performance.now() - start;
          };
          const bare = timed(() => JSON.stringify(G.Store.data));
          return timed(() => G.Store.saveNow()) / bare;
        });
        await app.run(letGoOfThem);
        return cost;
      },
    },
    {
      job: '… the longest that it keeps the finger waiting',
      unit: 'ms',
      // On the slow processor the browser alone needs 70 to store so long a text, which comes in one piece.
      most: 50,
      async measure() {
        await app.run(holdManyMessages, [CHATS, MESSAGES]);
        const longest = await app.run(async ({ G }) => {
          let most = 0;
          const watch = new PerformanceObserver((list) => {
            for (const task of list.getEntries()) most = Math.max(most, task.duration);
          });
          watch.observe({ type: 'longtask' });
          const mark = `bench ${Date.now()}`;
          if (G.Store.data) G.Store.data.me.bio = mark;
          G.Store.save();
          while (!localStorage['qnl.v2'].includes(mark))
            await new Promise((go) => setTimeout(go, 50));
          await new Promise((go) => setTimeout(go, 50));
          watch.disconnect();
          return most;
        });
        await app.run(letGoOfThem);
        return longest;
      },
    },
    {
      job: 'make a song smaller, against playing it',
      unit: '×',
      most: 0.3,
      async measure() {
        return app.run(async ({ G }, seconds) => {
          const rate = 44_100;
          const head = new DataView(new ArrayBuffer(44));
          const marks = { 0: 'RIFF', 8: 'WAVE', 12: 'fmt ', 36: 'data' };
          for (const [at, mark] of Object.entries(marks)) {
            for (let i = 0; i < 4; i++) head.setUint8(Number(at) + i, mark.charCodeAt(i));
          }
          const samples = Int16Array.from({ length: 2 * rate * seconds }, (_, i) =>
            Math.round(9000 * Math.sin(i / 20) + 5000 * Math.sin(i / 7)),
          );
          head.setUint32(4, 36 + samples.byteLength, true);
          head.setUint32(16, 16, true);
          head.setUint16(20, 1, true);
          head.setUint16(22, 2, true);
          head.setUint32(24, rate, true);
          head.setUint32(28, 4 * rate, true);
          head.setUint16(32, 4, true);
          head.setUint16(34, 16, true);
          head.setUint32(40, samples.byteLength, true);
          const song = new File([head, samples], 'song.wav', { type: 'audio/wav' });
          const start = performance.now();
          await G.API.uploadAudio(song);
          return (performance.now() - start) / 1000 / seconds;
        }, 30);
      },
    },
    {
      job: `turn ${ROUNDS * COMMENTS.length} comments into markup`,
      unit: 'ms',
      // A thousandth of a millisecond each, and room for a busy machine.
      most: 100,
      async measure() {
        const start = performance.now();
        for (let i = 0; i < ROUNDS; i++) for (const comment of COMMENTS) richTextHTML(comment);
        return performance.now() - start;
      },
    },
  ];
}

type Holder = { ownChats?: Chat[] };

const holdManyMessages: Job<readonly [number, number]> = (page, [chats, messages]) => {
  const { data: document } = page.G.Store;
  const [chat] = document?.chats.filter((one) => one.messages.length) ?? [];
  const [message] = chat?.messages ?? [];
  if (!document || !chat || !message) throw new Error('bench: no chat');
  (page as Holder).ownChats = document.chats;
  const talk = Array.from({ length: messages }, (_, i) => ({ ...message, id: `m${i}` }));
  document.chats = Array.from({ length: chats }, (_, i) => ({
    ...chat,
    id: `c${i}`,
    messages: talk,
  }));
};

const letGoOfThem: Job<void> = (page) => {
  const { data: document } = page.G.Store;
  if (document) document.chats = (page as Holder).ownChats ?? [];
  page.G.Store.flush();
};
