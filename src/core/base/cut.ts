/** The first characters of a text. Half a character is dropped: it could not be sent in an address. */
export function cut(text: string, most: number): string {
  return text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '');
}

/** The same for what is read: it shows that there is more. */
export function excerpt(text: string, most: number): string {
  return text.length > most ? `${cut(text, most)}…` : text;
}
