import type { Desk } from './desk';
import type { Phone } from './phone';
import type { Row } from './rows';

/** Ornaments pass now and then: less would not tell. */
const LOOK = 10_000;

/** How often the screen is drawn while nobody touches it. */
export function restRows({ app }: Desk): Row[] {
  return [
    {
      job: 'the community, beside the small player of the radio',
      unit: 'frames/s',
      most: 15,
      rounds: 1,
      async measure() {
        await app.run(async ({ G, document }) => {
          const tap = async (control: string): Promise<void> => {
            while (!document.querySelector(control)) await new Promise(requestAnimationFrame);
            document.querySelector<HTMLElement>(control)?.click();
          };
          G.app.switchTab('community');
          G.SV.open?.('listen');
          await tap('[data-radio="leave"]');
          await tap('[data-exit="mini"]');
        });
        const frames = await framesOf(app);
        await app.run(({ G }) => G.SV.close?.());
        return frames;
      },
    },
    {
      job: 'a profile whose face wears a frame',
      unit: 'frames/s',
      most: 20,
      rounds: 1,
      async measure() {
        await app.run(({ G }) => {
          G.Store.get().me.frame = {
            id: 'bench',
            name: 'bench',
            style: 'official-gold',
            resource: '',
          };
          G.app.switchTab('profile');
        });
        return framesOf(app);
      },
    },
  ];
}

async function framesOf({ devtools }: Phone): Promise<number> {
  // Whatever has just come up moves in.
  await new Promise((done) => setTimeout(done, 2000));
  let frames = 0;
  const count = ({ value }: { value: { name?: string }[] }): void => {
    frames += value.filter(({ name }) => name === 'DrawFrame').length;
  };
  devtools.on('Tracing.dataCollected', count);
  const includedCategories = [
    'disabled-by-default-devtools.timeline.frame',
    'devtools.timeline.frame',
  ];
  await devtools.send('Tracing.start', { traceConfig: { includedCategories } });
  await new Promise((done) => setTimeout(done, LOOK));
  const complete = new Promise((done) => devtools.once('Tracing.tracingComplete', done));
  await devtools.send('Tracing.end');
  await complete;
  devtools.off('Tracing.dataCollected', count);
  return frames / (LOOK / 1000);
}
