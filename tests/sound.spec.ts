/*
 * Loads single modules of the app into a page and checks when they make a sound: clicks for
 * presses, ticks for taps, an output that falls asleep, and players stopped by going back. Where
 * gaps between sounds matter, the page's clock is paused and moved by the test, so they are exact.
 * The last test leaves the clock alone, because it plays real audio.
 */
import { expect } from '@playwright/test';
import { test } from './modules';

/**
 * These imports give types only; the code itself runs in the page, where load() fetches it.
 */
type TapSound = typeof import('../src/core/sound/tap-sound');
type Bus = typeof import('../src/core/sound/audio-bus');
type Hub = typeof import('../src/games/hub/hub-screen');
type Tick = typeof import('../src/shell/phone/tick');

test('every press of a control clicks once, unless the member wants silence', async ({
  page,
  load,
}) => {
  const sound = await load<TapSound>('core/sound/tap-sound');
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
  await page.evaluate((module) => {
    module.bindTapSound();
    document.body.innerHTML = '<button>一</button> <button disabled>二</button> <p>三</p>';
  }, sound);

  const press = async (name: string, later = 200) => {
    await page.clock.runFor(later);
    // Force skips the wait for an enabled control; without it the press on the disabled button
    // would time out instead of proving silent.
    await page.getByText(name).click({ force: true });
    return page.evaluate((module) => module.Sfx.recently(50), sound);
  };
  const toggle = async () => {
    await page.clock.runFor(200);
    return page.evaluate((module) => [module.Sfx.toggle(), module.Sfx.recently(50)], sound);
  };

  expect(await press('一')).toBe(true);
  // 100 ms after the last click a press gives no new one, and the old click lies outside the 50 ms
  // asked about. After 200 ms a press counts again.
  expect(await press('一', 100)).toBe(false);
  expect(await press('二')).toBe(false);
  expect(await press('三')).toBe(false);
  expect(await press('一')).toBe(true);

  // Each pair is the new setting and whether something was just heard: switching off is silent,
  // switching on clicks.
  expect(await toggle()).toEqual([false, false]);
  expect(await press('一')).toBe(false);
  expect(await toggle()).toEqual([true, true]);

  await page.evaluate(() => document.body.classList.add('native'));
  expect(await press('一')).toBe(false);
});

test('the output sleeps some time after the last sound, and wakes for the next', async ({
  page,
  load,
}) => {
  const sound = await load<TapSound>('core/sound/tap-sound');
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
  const output = await page.evaluateHandle((module) => module.audioOutput(), sound);
  // Reads the state through the handle, since calling audioOutput() to look would itself wake the
  // output.
  const state = () => output.evaluate((context) => context?.state);
  const wake = () => page.evaluate((module) => void module.audioOutput(), sound);

  await expect.poll(state).toBe('running');
  await page.clock.runFor(9000);
  await wake();
  // 18 seconds after the first sound but only 9 after the second, the output still runs: each use
  // starts the count anew. One more second makes 10, and it sleeps.
  await page.clock.runFor(9000);
  expect(await state()).toBe('running');
  await page.clock.runFor(1000);
  await expect.poll(state).toBe('suspended');
  await wake();
  await expect.poll(state).toBe('running');
});

test('every tap is heard once, and none that became a scroll', async ({ page, load }) => {
  const ticks = await load<Tick>('shell/phone/tick');
  await load('games/jungle/entry');
  const hub = await load<Hub>('games/hub/hub-screen');
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
  const heard = await page.evaluateHandle(
    ([module, games]) => {
      const kinds: string[] = [];
      Object.assign(globalThis, { QNLNative: { tick: (kind: string) => kinds.push(kind) } });
      document.body.innerHTML = `
      <div id="stage"><button>按钮</button><button class="sv-choice">选项</button>
      <button data-silent>无声</button><p data-act="open"><button>动作</button></p>${games.hubBody().text}</div>`;
      module.bindTicks();
      return kinds;
    },
    [ticks, hub] as const,
  );
  const tap = async (name: string, later: number) => {
    await page.clock.runFor(later);
    await page.getByRole('button', { name }).click();
  };
  await tap('按钮', 0);
  await tap('按钮', 300);
  await tap('选项', 200);
  await tap('斗兽棋', 500);
  await tap('对局记录', 500);
  await tap('无声', 500);
  await tap('动作', 500);
  expect(await heard.jsonValue()).toEqual(['tick', 'toggle', 'toggle', 'tick']);

  // A browser cancels the pointer when a touch turns into a scroll. The tick asked for next is
  // swallowed, so the list stays at four until a new tap.
  await page.locator('#stage').dispatchEvent('pointercancel');
  await page.evaluate((module) => module.playTick('open'), ticks);
  expect(await heard.jsonValue()).toHaveLength(4);
  await tap('按钮', 0);
  expect(await heard.jsonValue()).toHaveLength(5);
});

/** A second without a sound. */
function silence(): string {
  // A header of 44 bytes and 8,000 samples, one second at 8,000 a second. Samples of eight bits
  // rest at 128, so this fill is silence; the numbers of the header are written over it below.
  const wav = Buffer.alloc(8044, 128);
  wav.write('RIFF....WAVEfmt ');
  wav.write('data', 36);
  for (const [at, value] of [
    [4, 8036],
    [16, 16],
    [24, 8000],
    [28, 8000],
    [40, 8000],
  ] as const) {
    wav.writeUInt32LE(value, at);
  }
  for (const [at, value] of [
    [20, 1],
    [22, 1],
    [32, 1],
    [34, 8],
  ] as const) {
    wav.writeUInt16LE(value, at);
  }
  return `data:audio/wav;base64,${wav.toString('base64')}`;
}

test('going back silences every player, in the page and beside it', async ({ page, load }) => {
  const bus = await load<Bus>('core/sound/audio-bus');
  const state = await page.evaluate(
    async ([module, address]) => {
      module.bindAudioBus();
      const play = async () => {
        const player = new Audio(address);
        // The loop keeps the short sound from ending by itself, and a muted player may start
        // without a gesture of the user.
        player.loop = true;
        player.muted = true;
        await player.play();
        return player;
      };
      const players = await Promise.all([play(), play(), play(), play()] as const);
      const [hut, feed, radio] = players;
      // The second hut must not count twice. The feed is reached through the document instead, and
      // the fourth player is in neither place, so it alone plays on to the end.
      for (const player of [hut, radio, hut]) module.AudioBus.register(player);
      document.body.append(feed);
      const playing = () => players.map((player) => !player.paused);

      const active = module.AudioBus.activeAudioCount();
      module.AudioBus.stopAll({ except: radio });
      const spared = playing();
      history.pushState(null, '', '#next');
      const back = new Promise((done) => addEventListener('popstate', done, { once: true }));
      history.back();
      await back;
      return {
        active,
        spared,
        after: playing(),
        canGoOn: hut.loop || hut.getAttribute('src') !== '',
        registered: module.AudioBus.list().length,
      };
    },
    [bus, silence()] as const,
  );
  expect(state).toEqual({
    active: 2,
    spared: [false, false, true, true],
    after: [false, false, false, true],
    canGoOn: false,
    registered: 2,
  });
});
