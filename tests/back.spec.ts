import type { Page } from '@playwright/test';
import { expect } from './fixture';
import { test } from './modules';

type Modules = {
  act: typeof import('../src/core/markup/act');
  back: typeof import('../src/shell/start/back-key');
  dialog: typeof import('../src/shell/frame/dialog');
  html: typeof import('../src/core/markup/html');
  layer: typeof import('../src/shell/frame/layer');
  layers: typeof import('../src/shell/frame/layers');
  navigate: typeof import('../src/shell/page/navigate');
  pages: typeof import('../src/shell/state/pages');
  ui: typeof import('../src/shell/state/ui');
  wayBack: typeof import('../src/shell/page/way-back');
  heard: string[];
};

/** The shell with three small pages, of which one wants to be asked before it is left. */
test.beforeEach(async ({ page, load }) => {
  await load('core/document/store');
  await page.evaluate(async () => {
    document.body.innerHTML =
      '<div id="frame"><main id="stage"></main><nav id="tabbar"></nav></div>';
    const from = (name: string) => import(`/src/${name}.ts`);
    const inside = globalThis as unknown as Modules;
    inside.heard = [];
    inside.act = await from('core/markup/act');
    inside.html = await from('core/markup/html');
    inside.pages = await from('shell/state/pages');
    inside.navigate = await from('shell/page/navigate');
    inside.back = await from('shell/start/back-key');
    inside.layer = await from('shell/frame/layer');
    inside.layers = await from('shell/frame/layers');
    inside.dialog = await from('shell/frame/dialog');
    inside.ui = await from('shell/state/ui');
    inside.wayBack = await from('shell/page/way-back');
    const { heard, html, pages, navigate, back } = inside;
    const draw = (name: string) => () => html.html`<div class="page">${name}</div>`;
    pages.addPages({
      messages: draw('messages'),
      community: {
        draw: draw('community'),
        enter(left) {
          heard.push('in');
          left.addEventListener('abort', () => heard.push('out'));
        },
      },
      zhiri: {
        draw: draw('hut'),
        ownsWayBack: true,
        back() {
          heard.push('asked');
          return true;
        },
      },
    });
    back.bindBackSwipe();
    navigate.switchTab('community');
  });
});

/** The shown view, and what was heard since the last look. */
const place = (page: Page) =>
  page.evaluate(() => {
    const { ui, heard } = globalThis as unknown as Modules;
    return [ui.ui.view, heard.splice(0).join(' ')];
  });

const key = (page: Page) => page.evaluate(() => (globalThis as unknown as Modules).back.back());

test('a page that wants to be asked has the first word on every way back, and is left only once', async ({
  page,
}) => {
  expect(await place(page)).toEqual(['community', 'in']);
  const before = await page.evaluate(() => history.length);
  await page.evaluate(() => {
    const { navigate } = globalThis as unknown as Modules;
    navigate.go('zhiri');
    navigate.go('zhiri');
  });
  expect(await place(page)).toEqual(['zhiri', 'out']);
  for (const swipe of [1, 2]) {
    await page.goBack();
    await expect.poll(() => place(page), `swipe ${swipe}`).toEqual(['zhiri', 'asked']);
  }
  await page.evaluate(() => void (globalThis as unknown as Modules).dialog.openDialog({}));
  expect(await key(page)).toBe(true);
  expect(await place(page)).toEqual(['zhiri', 'asked']);
  expect(await page.evaluate(() => history.length)).toBe(before + 1);

  await page.evaluate(() => (globalThis as unknown as Modules).navigate.go('community'));
  await page.goBack();
  await page.evaluate(() => (globalThis as unknown as Modules).navigate.goBack());
  expect(await place(page)).toEqual(['zhiri', 'in out']);
  await page.goBack();
  await expect.poll(() => place(page), 'after a swipe elsewhere').toEqual(['zhiri', 'asked']);

  await page.evaluate(() => {
    const { wayBack, navigate } = globalThis as unknown as Modules;
    wayBack.releaseHistory();
    navigate.goBack();
  });
  await expect.poll(() => page.evaluate(() => history.state)).toBeNull();
  expect(await place(page)).toEqual(['community', 'in']);
});

test('the back key closes what lies on top, a layer ends what it has started, the one beneath is up to date', async ({
  page,
}) => {
  await place(page);
  await page.evaluate(() => {
    const { heard, html, layer, dialog } = globalThis as unknown as Modules;
    const named = (name: string) =>
      layer.createLayer({
        id: `${name}Layer`,
        label: name,
        draw: () => html.html`<p>${name} ${document.title}</p>`,
        enter: (left) => left.addEventListener('abort', () => heard.push(`${name} ends`)),
      });
    named('hub').open();
    named('game').open();
    document.title = '140';
    dialog.openDialog({ title: '认输？' });
  });
  const steps = [
    ['the question', ''],
    ['the game', 'game ends'],
    ['the hub', 'hub ends'],
  ] as const;
  for (const [what, ends] of steps) {
    expect(await key(page), what).toBe(true);
    expect(await place(page), what).toEqual(['community', ends]);
    if (what === 'the game') await expect(page.locator('#hubLayer')).toHaveText('hub 140');
  }
  expect(await page.locator('.layer:visible').count()).toBe(0);
  expect(await key(page)).toBe(true);
  expect(await place(page)).toEqual(['messages', 'out']);
  expect(await key(page)).toBe(false);
});

test('a dialog closes once its handler is content, and stays while it objects', async ({
  page,
}) => {
  await place(page);
  const dialog = page.getByRole('dialog');
  for (const answer of [true, '', '再想想']) {
    await page.evaluate((given) => {
      const { openDialog } = (globalThis as unknown as Modules).dialog;
      openDialog({ onOk: () => given || undefined });
    }, answer);
    await dialog.getByText('确定').click();
    await expect(dialog).toHaveCount(answer === '再想想' ? 1 : 0);
  }
});

test('a session that ends closes every layer', async ({ page }) => {
  await page.evaluate(() => {
    const { html, layer, layers } = globalThis as unknown as Modules;
    for (const id of ['aLayer', 'bLayer']) {
      layer.createLayer({ id, label: id, draw: () => html.html`<p>${id}</p>` }).open();
    }
    layers.closeLayers();
  });
  await expect(page.locator('.layer:visible')).toHaveCount(0);
  expect(await key(page)).toBe(true);
  expect((await place(page))[0]).toBe('messages');
});

test('a page that failed to come up does so at the next tap, and is left with one step', async ({
  page,
}) => {
  const steps = await page.evaluate(() => {
    const { html, navigate, pages, ui } = globalThis as unknown as Modules;
    let fails = true;
    pages.addPages({
      security: () => {
        if (fails) throw new Error('Not yet.');
        return html.html`<div class="page">safe</div>`;
      },
    });
    const shown = () => document.querySelector('.page')?.textContent;
    try {
      navigate.go('security');
    } catch {
      fails = false;
    }
    const before = shown();
    navigate.go('security');
    const after = shown();
    navigate.goBack();
    return [before, after, shown(), ui.ui.stack.length];
  });
  expect(steps).toEqual(['community', 'safe', 'community', 0]);
});

test('an action of a room that is still to come runs when it is here, unless its member went on', async ({
  page,
  load,
}) => {
  const rooms = await load<typeof import('../src/shell/page/room')>('shell/page/room');
  const actions =
    await load<typeof import('../src/dispatch/handle-action')>('dispatch/handle-action');
  /** Taps, and presses the back key if the member does not want to wait. */
  const tap = (isPatient: boolean) =>
    actions.evaluate(({ handleAction }, waits) => {
      handleAction('probe', null);
      if (!waits) (globalThis as unknown as Modules).back.back();
    }, isPatient);
  await place(page);
  await rooms.evaluate(({ room }) => {
    const { act, heard } = globalThis as unknown as Modules;
    let asked = 0;
    room(async () => {
      if (++asked === 1) throw new Error('No line.');
      act.addActions({ probe: { run: () => heard.push('ran') } });
    });
  });
  await tap(true);
  await expect(page.getByRole('dialog')).toContainText('没有加载出来');
  await tap(false);
  await expect(page.locator('.veil')).toHaveCount(0);
  expect(await place(page)).toEqual(['community', '']);
  await tap(true);
  expect(await place(page)).toEqual(['community', 'ran']);
});

test('a room that comes late sweeps no news away, and opens for nobody who was signed out', async ({
  page,
  load,
}) => {
  const rooms = await load<typeof import('../src/shell/page/room')>('shell/page/room');
  await place(page);
  await rooms.evaluate(async ({ room, inRoom }) => {
    const { dialog, heard } = globalThis as unknown as Modules;
    const slow = room(async () => {});
    inRoom(slow, () => heard.push('opened'));
    dialog.openDialog({ title: '账号已在其他设备登录' });
    await slow.fetch();
  });
  await expect(page.getByRole('dialog')).toBeVisible();
  await expect(page.locator('.veil')).toHaveCount(0);
  expect(await place(page)).toEqual(['community', '']);
});
