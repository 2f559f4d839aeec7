/**
 * Shows on each picture box of a chat whether its picture is there. Pictures with hooks of their own are
 * asked for again before they count as failed, and say so themselves.
 */
export function bindMsgImages(within: ParentNode = document): void {
  for (const box of within.querySelectorAll<HTMLElement>('.msg-img-box:not([data-img-bound])')) {
    box.dataset.imgBound = '1';
    const picture = box.querySelector('img');
    if (!picture) continue;
    const judge = (): void => {
      if (picture.naturalWidth > 0) box.classList.add('is-loaded');
      else if (!picture.dataset.picture) box.classList.add('is-failed');
    };
    picture.addEventListener('load', judge);
    picture.addEventListener('error', judge);
    if (picture.complete) judge();
  }
}
