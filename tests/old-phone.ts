/** Runs in the page: takes away what came after web view 88. */
export function forgetNewer(): void {
  const newer: [owner: object, names: string[]][] = [
    [globalThis, ['structuredClone', 'reportError']],
    [Object, ['hasOwn', 'groupBy']],
    [Promise, ['withResolvers', 'try']],
    [AbortSignal, ['timeout', 'any']],
    [Crypto.prototype, ['randomUUID']],
    [String.prototype, ['at', 'isWellFormed', 'toWellFormed']],
    [
      Array.prototype,
      ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with'],
    ],
    [Object.getPrototypeOf(Uint8Array.prototype), ['at', 'findLast', 'findLastIndex', 'toSorted']],
  ];
  for (const [owner, names] of newer) for (const name of names) Reflect.deleteProperty(owner, name);

  const { addEventListener } = EventTarget.prototype;
  EventTarget.prototype.addEventListener = function (name, run, options) {
    const { capture, once, passive } = Object(options);
    const known = typeof options === 'object' ? { capture, once, passive } : options;
    addEventListener.call(this, name, run, known);
  };
}
