import type { Desk } from './desk';
import type { Inside } from './phone';
import type { Row } from './rows';

/** How close members hear the radio together. */
export function radioRows(desk: Desk): Row[] {
  return [
    {
      job: 'two phones that listen to the radio are apart by',
      unit: 'ms',
      most: 300,
      async measure(rate) {
        const phones = await Promise.all([desk.open('app'), desk.open('app')]);
        await Promise.all(phones.map((phone) => phone.slowDown(rate)));
        await Promise.all(phones.map((phone) => phone.run(listen)));
        const [one = 0, other = 0] = await Promise.all(phones.map((phone) => phone.run(songBegan)));
        await Promise.all(phones.map((phone) => phone.close()));
        return Math.abs(one - other);
      },
    },
  ];
}

/** Runs in the page. */
async function listen({ G }: Inside): Promise<void> {
  G.SV.open?.('listen');
  while (!window.QNL_SV?.audio?.()?.currentTime) await new Promise(requestAnimationFrame);
  // What is left between them is a matter of pace.
  await new Promise((done) => setTimeout(done, 5000));
}

/** Runs in the page. */
function songBegan(): number {
  return Date.now() - 1000 * (window.QNL_SV?.audio?.()?.currentTime ?? Number.NaN);
}
