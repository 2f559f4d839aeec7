import type { Desk } from './desk';
import type { Inside, Phone } from './phone';
import type { Row } from './rows';

const EMPTY = '.page-head, .nav';
const CARD = '.comm-scroll .post .post-head';

/** How long members wait for what they tap most, as multiples of a tap that leads nowhere. */
export function tapRows(desk: Desk): Row[] {
  const { app } = desk;
  const middleOfCommunity = () =>
    app.run(async ({ G, document }) => {
      G.app.switchTab('community');
      const area = document.querySelector('.comm-scroll');
      area?.scrollTo(0, area.scrollHeight / 2);
      await new Promise((done) => setTimeout(done, 1000));
    });

  return [
    {
      job: 'come back from a post to the middle of the community',
      unit: 'taps',
      most: 4,
      async measure() {
        await middleOfCommunity();
        await app.run(async ({ G, document }) => {
          const { top = 0 } = document.querySelector('.scroll')?.getBoundingClientRect() ?? {};
          const cards = [...document.querySelectorAll<HTMLElement>('.post')];
          const read = cards.find((card) => card.getBoundingClientRect().bottom > top + 1);
          G.app.go('postDetail', { postId: read?.dataset.id ?? '' });
          await new Promise((done) => setTimeout(done, 500));
        });
        return inTaps(app, '.nav [data-act]', CARD);
      },
    },
    {
      job: '… through its tab',
      unit: 'taps',
      most: 4,
      async measure() {
        await middleOfCommunity();
        await app.run(({ G }) => G.app.switchTab('messages'));
        return inTaps(app, '#tabbar [data-id="community"]', CARD);
      },
    },
    {
      job: 'open the radio for the first time',
      unit: 'taps',
      most: 4,
      async measure(rate) {
        const fresh = await desk.open('app');
        await fresh.run(async ({ document }) => {
          // As long as its rooms come in, a phone is busy.
          await new Promise((done) => setTimeout(done, 5000));
          document.querySelector('[data-sv="listen"]')?.scrollIntoView({ block: 'center' });
          await new Promise((done) => setTimeout(done, 1000));
        });
        await fresh.slowDown(rate);
        const taps = await inTaps(fresh, '[data-sv="listen"]', '.sv-listen');
        await fresh.close();
        return taps;
      },
    },
  ];
}

async function inTaps(phone: Phone, target: string, shows: string): Promise<number> {
  const empty: number[] = [];
  for (let i = 0; i < 9; i++) empty.push(await tap(phone, EMPTY, EMPTY));
  const usual = empty.sort((a, b) => a - b)[4] ?? Number.NaN;
  return (await tap(phone, target, shows)) / usual;
}

/** Milliseconds from the finger's touch until what it leads to is drawn. */
async function tap({ devtools, run }: Phone, target: string, shows: string): Promise<number> {
  const at = await run(awaitTouch, { target, shows });
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at] });
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  return run((page) => (page as Touched).drawnAfter);
}

type Touched = Inside & { readonly drawnAfter: Promise<number> };

/** Runs in the page. Gives the middle of the target. */
function awaitTouch(
  { document }: Inside,
  { target, shows }: { target: string; shows: string },
): { x: number; y: number } {
  const drawnAfter = new Promise<number>((resolve) => {
    const onTouch = ({ timeStamp }: Event): void => {
      const { port1, port2 } = new MessageChannel();
      // What is sent within a frame arrives when the frame is done.
      port1.onmessage = () => resolve(performance.now() - timeStamp);
      const look = (): void => {
        if (document.querySelector(shows)) port2.postMessage(null);
        else requestAnimationFrame(look);
      };
      requestAnimationFrame(look);
    };
    document.addEventListener('pointerdown', onTouch, { capture: true, once: true });
  });
  Object.assign(window, { drawnAfter });
  const box = document.querySelector(target)?.getBoundingClientRect() ?? new DOMRect();
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}
