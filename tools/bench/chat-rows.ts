import { blankMessage } from '../../src/core/base/blank';
import { CHATS, MESSAGES } from './community';
import type { Desk } from './desk';
import { costOfSamePage, type Row, ratio } from './rows';

export function chatRows(desk: Desk): Row[] {
  const { app, bare, server } = desk;
  const groups = [...server.world.chats.values()].filter(({ name }) =>
    name?.startsWith('听歌小组'),
  );
  const leave = () => app.run(({ G }) => G.app.switchTab('messages'));

  /** Opens it as a tap does, and waits for its history. */
  const open = async (chatId: string): Promise<number> => {
    await leave();
    return app.cost(async ({ G }, id) => {
      G.handleAction('open-chat', id);
      while (!G.Store.findChat(id)?.historyLoaded) await new Promise((go) => setTimeout(go, 5));
    }, chatId);
  };
  const id = (place: number) => groups[place]?.id ?? '';

  return [
    {
      job: `open a chat of ${MESSAGES} messages`,
      unit: '×',
      most: 3,
      async measure() {
        return ratio(open(id(0)), async () => {
          const history = await bare.cost(async (_, chatId) => {
            const headers = { Authorization: `Bearer ${localStorage['qnl.tk']}` };
            await (await fetch(`api/chats/${chatId}/messages`, { headers })).json();
          }, id(0));
          return history + (await costOfSamePage(desk));
        });
      },
    },
    {
      job: '… the hundredth chat against the first',
      unit: '×',
      most: 1.5,
      rounds: 1,
      async measure() {
        const costs: number[] = [];
        for (let i = 1; i <= 100; i++) costs.push(await open(id(i)));
        const mean = (some: number[]) => some.reduce((sum, one) => sum + one, 0) / some.length;
        return mean(costs.slice(-10)) / mean(costs.slice(0, 10));
      },
    },
    {
      job: `… a message arrives below ${MESSAGES} others`,
      unit: '×',
      most: 3,
      async measure() {
        await open(id(0));
        await app.run(({ G }, chatId) => {
          G.ui.chatShow = { [chatId]: 1000 };
          G.app.render();
        }, id(0));
        const message = { ...blankMessage(), uid: 'u0' };
        const arrival = app.cost(
          ({ G }, [chatId, blank]) => {
            const now = Date.now();
            G.QNL.onNewMessage?.(
              chatId,
              { ...blank, id: `m${now}`, text: `第 ${now} 句`, ts: now },
              0,
            );
          },
          [id(0), message] as const,
        );
        return ratio(arrival, async () => {
          await costOfSamePage(desk);
          return bare.cost(({ document }) => {
            const row = document.querySelector('#chatScroll .msg:last-of-type');
            if (row) row.after(row.cloneNode(true));
          });
        });
      },
    },
    {
      job: `come back to ${CHATS} chats of which one has changed`,
      unit: '×',
      // The bare page only reads the lists. Here they are also merged with what the phone holds, shown and stored.
      most: 3,
      async measure() {
        await leave();
        const chat = groups[5];
        const last = chat?.messages.at(-1);
        const text = `新的一句 ${Date.now()}`;
        if (chat && last)
          chat.messages.push({ ...last, id: server.world.nextId('m'), text, ts: Date.now() });
        const comeBack = app.cost(
          async ({ G }, news) => {
            G.QNL.onAppResume?.();
            const arrived = () => G.Store.findChat(news.id)?.messages.at(-1)?.text === news.text;
            while (!arrived()) await new Promise((go) => setTimeout(go, 5));
          },
          { id: chat?.id ?? '', text },
        );
        return ratio(comeBack, () =>
          bare.cost(async () => {
            const headers = { Authorization: `Bearer ${localStorage['qnl.tk']}` };
            const lists = ['api/chats?lite=1', 'api/posts', 'api/mails', 'api/me'];
            await Promise.all(lists.map(async (list) => (await fetch(list, { headers })).json()));
          }),
        );
      },
    },
  ];
}
