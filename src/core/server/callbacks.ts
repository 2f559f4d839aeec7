import type { ServerEvents } from './event-stream';

/**
 * What the core calls on the floors above it. The callback object `QNL` answers the server's events
 * and the native shell; the shell floor adds the operations for the native side to `Callbacks`.
 */
export interface Callbacks extends ServerEvents {}

declare module '../base/app' {
  interface App {
    QNL?: Partial<Callbacks>;
    /** One line over the page; errors show their message. */
    toast?(message: unknown): void;
    /** A request that the member waits for starts and ends. */
    netBegin?(): void;
    netEnd?(): void;
  }
}
