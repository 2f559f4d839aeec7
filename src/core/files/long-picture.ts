/** No photo is so many times as high as wide, but the screenshot of a whole talk is: it is read line by line. */
export function isLong(width: number, height: number): boolean {
  return height > 5 * width;
}
