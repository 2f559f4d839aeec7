import type { Page } from '@playwright/test';
import type { Standin } from '../standin/server';
import { expect } from './fixture';
import type { Phone } from './phone';

/** 砚秋's newest post, on which six comments stand. */
const WORDS = '收官那晚的月亮';

export async function openPost({ page, goTo, sees }: Phone, words = WORDS): Promise<void> {
  await goTo('社区');
  await page.locator('.post-body').filter({ hasText: words }).first().tap();
  await sees('帖子详情');
}

export function postOf(server: Standin, words = WORDS) {
  const post = server.world.posts.find(({ text }) => text.includes(words));
  if (!post) throw new Error(`nobody has written ${words}`);
  return post;
}

export const field = (page: Page) => page.locator('#cmInput');
/** The dialog's button; own comments have one of that name too. */
export const confirm = ({ page, tap }: Phone) =>
  tap(page.getByRole('dialog').getByRole('button', { name: '删除', exact: true }));

/** Sheets and dialogs fade; until then the page holds two of each button. */
export const overlaysGone = (page: Page) => expect(page.locator('.sheet, .dialog')).toHaveCount(0);

export const rows = (page: Page, words: string) =>
  page.locator('.cm-row').filter({ hasText: words });
