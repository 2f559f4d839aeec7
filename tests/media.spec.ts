/*
 * Plays films, songs and moving pictures in the feed, on a post's own page and in the viewer, and
 * reads from the media elements and the time labels whether they are heard and where they stand.
 * The posts are written through the server before the feed is opened and found again by their
 * words, so the words a test looks for must stand in one post only. Most posts share the same
 * minute of film, so a time on a label can be worked out from a place on the bar. Failures are
 * made by routes on the address of the file, and a stay in the background by the leave and
 * comeBack of the phone.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from './fixture';
import type { Phone } from './phone';

/** A minute of film. Its sound alone does for a song. */
const TIDE = '/media/v_tide.webm';
const FILM = { video: TIDE, videoWidth: 480, videoHeight: 270 };

/**
 * A locator searches anew at each use. It therefore still finds the post after the feed was drawn
 * again, or once the post is shown on its own page.
 */
const inPost = ({ page }: Phone, words: string, part: string): Locator =>
  page.locator('.post').filter({ hasText: words }).locator(part);

/**
 * A muted film counts as not playing, so one that merely runs in silence does not pass.
 */
const isPlaying = (card: Locator) =>
  card.locator('video').evaluate((video: HTMLVideoElement) => !video.paused && !video.muted);

/** It is heard, and has gone on by a moment. */
async function playsOn(card: Locator): Promise<void> {
  const position = () =>
    card.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  // Measured against the position of this moment and not against zero, so that it also holds for a
  // film that has been running for a while or was moved to another place.
  const before = await position();
  await expect.poll(position).toBeGreaterThan(before + 0.2);
  expect(await isPlaying(card)).toBe(true);
}

test('one film at a time plays in the feed, undisturbed by what happens there', async ({
  server,
  member,
}) => {
  await server.as('砚秋').post('先放这个', FILM);
  const other = await server.as('砚秋').post('再放那个', FILM);
  const phone = await member('林汐');
  await phone.goTo('社区');
  const [one, two] = [
    inPost(phone, '先放这个', '.qnl-video'),
    inPost(phone, '再放那个', '.qnl-video'),
  ];

  await phone.tap(one.getByLabel('播放视频'));
  await playsOn(one);
  // The distance of the card from the top of the window, in whole pixels. A post put in above it
  // would push it down and change this number.
  const place = () => one.evaluate((card) => Math.round(card.getBoundingClientRect().top));
  const before = await place();
  await server.as('阿檀的猫').post('刚刚发的');
  await phone.sees('社区有新帖子');
  await server.as('阿檀的猫').comment(other, '好看');
  await phone.sees('阿檀的猫：');
  await playsOn(one);
  expect(await place()).toBe(before);

  await phone.tap(two.getByLabel('播放视频'));
  await playsOn(two);
  expect(await isPlaying(one)).toBe(false);
  await phone.page.locator('.post').nth(8).scrollIntoViewIfNeeded();
  // Nobody has paused this film: being scrolled out of sight has to stop it. That happens some
  // time after the scroll, hence the poll.
  await expect.poll(() => isPlaying(two)).toBe(false);
});

test('a film is loaded whole for whoever rests on it, and for nobody who scrolls past', async ({
  server,
  member,
}) => {
  await server.as('砚秋').post('潮水一分钟', FILM);
  // Seven posts written after the film keep it out of sight at first, which is why nothing of it
  // may be loaded yet.
  for (const words of ['一', '二', '三', '四', '五', '六', '七'])
    await server.as('砚秋').post(words);
  const phone = await member('林汐', { before: (page) => page.clock.install() });
  const { clock } = phone.page;
  await phone.goTo('社区');
  const card = inPost(phone, '潮水一分钟', '.qnl-video');
  const loads = () => card.locator('video').evaluate((video: HTMLVideoElement) => video.preload);
  await expect.poll(loads).toBe('none');
  // The clock can only be stopped at a time still to come, so a second is added for the way from
  // the page to the test and back. From here on the page's time passes only through runFor.
  await clock.pauseAt(await phone.page.evaluate(() => Date.now() + 1000));

  const look = () => card.evaluate((film) => film.scrollIntoView({ block: 'center' }));
  const leave = () => phone.page.locator('.post').first().scrollIntoViewIfNeeded();
  await look();
  await expect.poll(loads).toBe('metadata');
  // After 900 ms of rest the film must still be at its metadata, after 1,900 ms in all it must be
  // loading whole. The limit has to lie between the two.
  await clock.runFor(900);
  expect(await loads()).toBe('metadata');
  await clock.runFor(1000);
  expect(await loads()).toBe('auto');
  await leave();
  // Scrolling away takes the film back to metadata, not to none.
  await expect.poll(loads).toBe('metadata');
});

test('a paused film keeps its picture and its place, also under a menu', async ({
  server,
  member,
}) => {
  await server.as('砚秋').post('潮水一分钟', FILM);
  const phone = await member('林汐');
  await phone.goTo('社区');
  const card = inPost(phone, '潮水一分钟', '.qnl-video');
  // The second tap must not pause what the first has started.
  await phone.tapTwice(card.getByLabel('播放视频'));
  await playsOn(card);
  await phone.tap(card.getByLabel('播放或暂停'));
  await expect(card).toHaveClass(/has-frame/);

  const bar = card.getByLabel('播放进度');
  // The middle of a minute is 0:30. The pattern also takes 0:29 and everything up to 0:39, so the
  // tap need not hit to the second.
  await bar.tap({ position: { x: (await bar.evaluate((line) => line.clientWidth)) / 2, y: 20 } });
  await expect(card.locator('[data-vnow]')).toHaveText(/0:(29|3\d)/);
  // The keys come when the phone is idle.
  await expect(async () => {
    await bar.press('Home');
    await expect(bar).toHaveAttribute('aria-valuetext', '0:00', { timeout: 500 });
  }).toPass();
  // Home has set the bar to 0:00, and seven presses of five seconds each make 0:35.
  for (let i = 0; i < 7; i++) await bar.press('ArrowRight');
  await expect(bar).toHaveAttribute('aria-valuetext', '0:35');

  // Menus empty every player of the page.
  const finger = await phone.touch(phone.page.getByText('潮水一分钟'));
  await phone.sees('复制文字');
  await finger.lift();
  await phone.tap('取消');
  await phone.tap(card.getByLabel('播放或暂停'));
  await playsOn(card);
  // The film stood at 0:35 before the menu. A player that was emptied and began again from the
  // start would show 0:0 something, which the pattern refuses.
  await expect(card.locator('[data-vnow]')).toHaveText(/0:[345]\d/);
});

test('a scroll that begins on the bar of a film or song leaves its place alone', async ({
  server,
  member,
}) => {
  await server.as('砚秋').post('潮水一分钟', FILM);
  await server.as('砚秋').post('只听潮水', { audio: TIDE, audioDuration: 60 });
  const phone = await member('林汐');
  await phone.goTo('社区');
  for (const [words, label, time] of [
    ['潮水一分钟', '播放进度', '[data-vnow]'],
    ['只听潮水', '音频进度', '[data-atime]'],
  ] as const) {
    const bar = inPost(phone, words, `[aria-label="${label}"]`);
    await phone.tap(inPost(phone, words, '[aria-label="播放或暂停"]'));
    const now = inPost(phone, words, time);
    // The place to be kept has to lie after 0:00, or it could not be told from a reset, and before
    // 0:10, so that it differs clearly from the middle of the bar.
    await expect(now).toHaveText(/^0:0[1-9]/);
    await phone.tap(inPost(phone, words, '[aria-label="播放或暂停"]'));

    const finger = await phone.touch(bar);
    await expect(now, 'the bar follows the finger').toHaveText(/^0:[23]/);
    // The finger first lies on the middle of the bar, which shows about 0:30. Going up by 30 and
    // then 60 pixels makes it a scroll, and the label has to return to the time before the touch.
    await finger.moveBy(0, -30);
    await finger.moveBy(0, -60);
    await finger.lift();
    await expect(now).toHaveText(/^0:0/);

    // A plain tap on the same spot does move the place, so the bar has not stopped listening after
    // the scroll.
    await phone.tap(bar);
    await expect(now).toHaveText(/^0:[23]/);
  }
});

test('beside a film the member is obeyed at once, and others are heard after it', async ({
  server,
  member,
}) => {
  const id = await server.as('砚秋').post('潮水一分钟', FILM);
  const phone = await member('林汐');
  await phone.goTo('社区');
  const film = inPost(phone, '潮水一分钟', '.qnl-video');
  await phone.tap(film.getByLabel('播放视频'));
  await playsOn(film);
  await phone.tap('绘画');
  // The feed changes although the film is playing, since the member asked for it. A redraw put off
  // until the film ends would leave the card here.
  await expect(film).toHaveCount(0);
  await phone.tap(phone.page.locator('#topicRow').getByText('全部'));

  await phone.tap(phone.page.getByText('潮水一分钟'));
  await phone.sees('帖子详情');
  await phone.tap(film.getByLabel('播放视频'));
  await playsOn(film);
  // This comes from somebody else while the film plays, and is looked for after the pause. The
  // member's own words are typed in between and must not have to wait for the film.
  await server.as('阿檀的猫').comment(id, '看到第三遍');
  await phone.write('友善评论，理性讨论', '我也是');
  await phone.tap(film.getByLabel('播放或暂停'));
  await phone.sees('看到第三遍');
});

test('the widest film leaves room for its buttons', async ({ server, member }) => {
  // Four times as wide as high: on the screen of 320 pixels used below, a card of just this shape
  // would be at most 80 pixels high.
  await server.as('砚秋').post('长卷', { ...FILM, videoWidth: 1920, videoHeight: 480 });
  const phone = await member('林汐');
  await phone.goTo('社区');
  const card = inPost(phone, '长卷', '.qnl-video');
  const play = await card.getByLabel('播放视频').boundingBox();
  const bar = await card.getByLabel('播放进度').boundingBox();
  // The lower edge of the play button may touch the upper edge of the bar but not pass it.
  expect((play?.y ?? 0) + (play?.height ?? 0)).toBeLessThanOrEqual(bar?.y ?? 0);

  await phone.page.setViewportSize({ width: 320, height: 568 });
  await phone.tap(card.getByLabel('播放速度'));
  const slowest = await card.getByText('0.5×').boundingBox();
  // The entry for the slowest speed has to begin below the upper edge of the card, so the list of
  // speeds must not grow out of it at the top.
  expect(slowest?.y).toBeGreaterThan((await card.boundingBox())?.y ?? 0);
});

test('what cannot be loaded is played once it is asked for again', async ({ server, member }) => {
  await server.as('砚秋').post('断掉的歌', { audio: TIDE, audioDuration: 60 });
  await server.as('砚秋').post('坏掉的', FILM);
  const phone = await member('林汐');
  // The star at the end also catches the address with something after it, such as a query.
  await phone.page.route(`**${TIDE}*`, (route) => route.fulfill({ status: 500 }));
  await phone.goTo('社区');
  const card = inPost(phone, '坏掉的', '.qnl-video');
  await card.scrollIntoViewIfNeeded();
  await expect(card).toContainText('视频加载失败点此重试');
  const song = inPost(phone, '断掉的歌', '.qnl-audio');
  await phone.tap(song.getByLabel('播放或暂停'));
  await phone.sees(/音频..失败，请检查网络/);
  await expect(song).not.toHaveClass(/is-playing/);

  // The pattern must be the same as the one given to route, or the failing answer would stay in
  // force.
  await phone.page.unroute(`**${TIDE}*`);
  // Tapping the words of the film both loads and plays it, with no second tap. The song has no
  // such words here and is tried again with its play button.
  await phone.tap(card.getByText('点此重试'));
  await playsOn(card);
  await phone.tap(song.getByLabel('播放或暂停'));
  await expect(song.locator('[data-atime]')).toHaveText(/0:0[1-9] \/ 1:00/);
});

test('a song goes along through the app and into the background', async ({ server, member }) => {
  const song = { audio: TIDE, audioDuration: 60, audioTitle: '潮信' };
  await server.as('砚秋').post('新歌', song);
  const phone = await member('林汐', { native: true });
  const { page, shell } = phone;
  await phone.goTo('社区');
  const card = inPost(phone, '新歌', '.qnl-audio');
  const strip = page.locator('#audioNowBar');
  await phone.tap(card.getByLabel('播放或暂停'));
  await expect(card.locator('[data-atime]')).toHaveText(/0:\d[1-9] \/ 1:00/);
  await phone.goTo('我的');
  await expect(strip).toContainText('潮信正在播放');

  // In the background the song is handed to the shell. The list has one entry of arguments for
  // each call, so the last entry is the call made by this leaving.
  await phone.leave();
  expect((await shell.calls('startBgAudio')).at(-1)).toEqual([
    expect.stringContaining(TIDE),
    expect.any(Number),
    '帖子音频 · 潮信',
  ]);
  await expect(strip).toHaveClass(/is-paused/);
  // This answer is the place that the shell's player has reached, in milliseconds: 40,000 puts the
  // song at 0:40. The pattern allows up to 0:59, because it plays on after the return.
  await shell.answer('stopBgAudio', 40_000);
  await phone.comeBack();
  await phone.goTo('社区');
  await expect(card.locator('[data-atime]')).toHaveText(/0:[45]\d/);

  await phone.tap('暂停音频');
  // Kept for comparison: if the list is the same after the next leaving, nothing was handed over.
  const handedOver = await shell.calls('startBgAudio');
  await phone.leave();
  expect(await shell.calls('startBgAudio'), 'what was paused stays here').toEqual(handedOver);
  await shell.answer('stopBgAudio', -1);
  await phone.comeBack();
  await phone.tap(strip.getByText('点击继续播放'));
  await expect(card).toHaveClass(/is-playing/);
  await phone.leave();
  // The shell still answers -1, which stands for a song that has run out. After the next return it
  // counts as ended, so leaving once more must add no call to this list.
  const playedToItsEnd = await shell.calls('startBgAudio');
  expect(playedToItsEnd.length).toBeGreaterThan(handedOver.length);
  await phone.comeBack();
  await phone.leave();
  expect(await shell.calls('startBgAudio'), 'what has ended is over').toEqual(playedToItsEnd);
  await phone.comeBack();
  await phone.tap(strip.getByText('点击继续播放'));
  await expect(card).toHaveClass(/is-playing/);
  const cleared = await shell.calls('audioNotifyStop');
  await phone.tap('关闭播放条');
  await expect(card).not.toHaveClass(/is-playing/);
  await expect(strip).toBeHidden();
  expect(await shell.calls('audioNotifyStop')).toHaveLength(cleared.length + 1);

  // The shell's own player outlives the page, and then the session.
  const ended = () => shell.calls('stopBgAudio');
  await page.reload();
  // The record of calls starts afresh with the page, so the single call is one that the reloaded
  // page made by itself.
  await expect.poll(ended).toHaveLength(1);
  await phone.leave();
  server.push('林汐', { type: 'kick', kind: 'session' });
  await expect.poll(ended).toHaveLength(2);
});

test('moving pictures move when they are asked to, and the back key closes them', async ({
  server,
  member,
}) => {
  test.skip(Boolean(process.env.OLDEST), 'version 88 has no decoder that stops and starts a GIF');
  const still = '/media/i_shore.jpg';
  const live = [{ image: still, video: TIDE, duration: 60, width: 480, height: 270 }];
  await server.as('砚秋').post('会眨眼', { media: ['/media/i_blink.gif'] });
  await server.as('砚秋').post('看海', { media: [still], live });
  const phone = await member('林汐', { native: true });
  const { page } = phone;
  await phone.goTo('社区');

  const sea = inPost(phone, '看海', '.media-cell');
  await phone.tap(sea.getByLabel('播放动态照片'));
  await expect(sea.locator('video')).toBeVisible();
  // While the clip runs, a tap on its cell ends it and takes the video element away.
  await phone.tap(sea);
  await expect(sea.locator('video')).toHaveCount(0);

  await phone.tap(sea.getByLabel('播放动态照片'));
  await phone.tap(inPost(phone, '看海', '.post-more'));
  await expect(sea.locator('video')).toHaveCount(0);
  // Taking the video away can look like an error of playing to the code that started it. The
  // member must not be told of a failure here.
  await expect(page.getByText('动态照片播放失败'), 'the menu ended it').toHaveCount(0);
  await phone.tap('取消');

  // Closed before the clip has come.
  await page.route(`**${TIDE}*`, () => {});
  await phone.tap(sea);
  // The route above neither answers nor passes on the request, so the clip is still on its way
  // when the back key closes the viewer.
  await phone.tap(page.locator('.viewer-live-play'));
  await phone.shell.back();
  await expect(page.locator('.viewer')).toHaveCount(0);
  await expect(page.getByText('动态照片播放失败'), 'the member ended it').toHaveCount(0);

  await phone.tap(inPost(phone, '会眨眼', '.media-cell'));
  const gif = page.getByLabel('动图画面');
  await phone.tap(page.getByText('播放动图'));
  await expect(page.getByText('重播动图')).toBeVisible();
  // The surface is hidden again once the pictures have run through. Its width attribute is the
  // trace that it was drawn on.
  await expect(gif, 'its pictures were drawn').toHaveAttribute('width');
  await expect(gif).toBeHidden();

  await phone.tapTwice(page.locator('.viewer-stage'));
  await expect(page.locator('.viewer-stage')).toHaveCSS('transform', 'matrix(2, 0, 0, 2, 0, 0)');
  const finger = await phone.touch(page.locator('.viewer-stage'));
  // Four pushes of 400 pixels make 1,600, far more than the window is high. The enlarged picture
  // has to stop at some edge and stay partly in view.
  for (let i = 0; i < 4; i++) await finger.moveBy(0, 400);
  await finger.lift();
  await expect(page.locator('.viewer-stage')).toBeInViewport();
  expect(await phone.shell.back()).toBe(true);
  await expect(page.locator('.viewer')).toHaveCount(0);
  await expect(sea).toBeVisible();
});

test('a picture that could not be loaded is asked for again by a tap', async ({ member }) => {
  const phone = await member('林汐');
  const { page } = phone;
  // Set before the chat is opened, because the picture is asked for as soon as the chat shows it.
  await page.route('**/media/i_cat_headphones*', (route) => route.fulfill({ status: 500 }));
  await phone.openChat('阿檀的猫');

  const picture = page.locator('.msg-img-box').last();
  await phone.sees('图片加载失败，点一下重试');
  await page.unroute('**/media/i_cat_headphones*');
  // The same tap has two meanings: a picture that failed is loaded again, and one that is there
  // opens in the viewer, as the second tap shows.
  await phone.tap(picture);
  await expect(picture).toHaveClass(/is-loaded/);
  await phone.tap(picture);
  await expect(page.locator('.viewer img')).toBeVisible();
});
