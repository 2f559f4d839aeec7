import { webAddress } from '../../core/base/safe';
import { act } from '../../core/markup/act';
import { type Child, html } from '../../core/markup/html';
import { mediaUrl } from '../../core/markup/media-address';
import { openDialog } from '../../shell/frame/dialog';
import { openOutside } from '../../shell/phone/open-outside';
import { QUOTE, quoteOf } from './card';

/** More than the app lets a member write. */
const LONGEST = 1000;
const MOST_LINKS = 5;

const LINK = /https?:\/\/[^\s<>"'，。；、！？）】」]+/gi;
/** An uploaded picture stands on a line of its own. */
const PICTURE = /^\/media\/[\w.-]+$/;

interface Material {
  /** What the card quotes, and how much of it. */
  said: string;
  quoted?: number;
  /** What the member has added, under this name. */
  detail?: string;
  name?: string;
}

/** What the quote has no room for, and what was added to it. Links and pictures open at a tap. */
export function materialHTML({
  said,
  quoted = QUOTE,
  detail = '',
  name = '补充说明',
}: Material): Child {
  const rest = quoteOf(said, LONGEST).slice(quoteOf(said, quoted).length);
  const lines = quoteOf(detail, LONGEST).split('\n');
  const links = new Set((lines.join('\n').match(LINK) ?? []).map(webAddress).filter(Boolean));
  const pictures = lines.filter((line) => PICTURE.test(line));
  const words = lines.filter((line) => line.replace(LINK, '') && !PICTURE.test(line)).join('\n');
  if (!rest && !words && !links.size && !pictures.length) return null;
  return html`
    <div class="adm-more">
      ${folded(rest && `…${rest}`)}${folded(words && `${name}：${words}`)}
      ${[...links].slice(0, MOST_LINKS).map((link) => html`<button type="button"${act('admin-link', link)}>${link}</button>`)}
      ${pictures.slice(0, MOST_LINKS).map((picture) => html`<button type="button"${act('view-photo', mediaUrl(picture))}>查看图片</button>`)}
    </div>`;
}

/** Two lines, and all of them at a tap: nobody's words push the next report off the screen. */
function folded(words: string): Child {
  return words && html`<details><summary><span>${words}</span></summary></details>`;
}

/** A member has written it, so the operator reads first where it leads. */
export function askToFollow(link: string | null): void {
  const address = webAddress(link);
  if (!address) return;
  openDialog({
    title: '即将离开岚汐',
    desc: `这是用户填写的链接，将跳转到：\n${address}\n\n第三方页面的内容由对方负责，请确认后再继续。`,
    okText: '继续前往',
    cancelText: '留在岚汐',
    onOk: () => openOutside(address),
  });
}
