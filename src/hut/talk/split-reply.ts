const ONE_BREATH = 78;
const BUBBLE = 62;
const MOST = 4;

/** Cuts a reply into what a person would send one after the other. */
export function splitChatReply(reply: string): string[] {
  const lines = linesOf(reply);
  const [only = ''] = lines;
  const pieces = lines.length === 1 && only.length > ONE_BREATH ? packed(only) : lines;
  return pieces.slice(0, MOST);
}

export function linesOf(text: string): string[] {
  return text
    .split(/[\r\n]+/)
    .map((line) => line.trim())
    .filter(Boolean);
}

/** Whole sentences, as many to a bubble as fit. */
function packed(text: string): string[] {
  const bubbles: string[] = [];
  for (const [sentence] of text.matchAll(/[^。！？!?~]*[。！？!?~]|[^。！？!?~]+$/g)) {
    const words = sentence.trim();
    const last = bubbles.at(-1);
    if (!words) continue;
    if (last && last.length + words.length <= BUBBLE) bubbles[bubbles.length - 1] = last + words;
    else bubbles.push(words);
  }
  return bubbles;
}
