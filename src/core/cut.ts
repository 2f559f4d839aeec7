/** The first characters of a text. Half a character is dropped: it could not be sent in an address. */
export function cut(text: string, most: number): string {
  return text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '');
}
