/**
 * The application object. Each module hangs on it what others reach through it and declares its
 * members beside its own code:
 *
 *   declare module '../core/base/app' {
 *     interface App { toast?(message: unknown): void }
 *   }
 *   G.toast = toast;
 *
 * Floors import downwards only. What a lower floor needs from a higher one it finds here, and since
 * a later module may not be there yet, every member is optional: `G.toast?.('…')`.
 * The native shell looks for the object on the window.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the owners of its members
export interface App {}

const page = globalThis as { G?: App };
page.G ??= {};

export const G: App = page.G;
