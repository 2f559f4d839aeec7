import type { ActionName, TickKind } from '../core/markup/act';

/** How a tap on these sounds, also while their room is still to come. All others tick. */
const SOUNDS = new Map(
  Object.entries({
    tab: 'nav',
    'go-back': 'nav',
    'open-post': 'open',
    'open-user': 'open',
    'open-chat': 'open',
    tools: 'open',
    rules: 'open',
    send: 'success',
    'send-comment': 'success',
    'do-login': 'success',
    'do-register': 'success',
    checkin: 'success',
    'do-follow': 'success',
    like: 'like',
    'report-user': 'warn',
    'toggle-sound': 'toggle',
    'toggle-ach': 'toggle',
    'toggle-notify': 'toggle',
  } satisfies Partial<Record<ActionName, TickKind>>),
);

export function soundOf(action: string): TickKind {
  return SOUNDS.get(action) ?? 'tick';
}
