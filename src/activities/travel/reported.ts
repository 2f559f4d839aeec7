/*
 * Tells whether a postcard has been reported, from the marks of this session and the stored
 * reports.
 */
import { Store } from '../../core/document/store';
import { state } from './state';

/** What reports of postcards are called. */
export const KIND = 'travel_msg';

/**
 * With no uid to compare, a stored report of the card counts whoever made it.
 */
export function alreadyReported(id: string): boolean {
  const { reports, me } = Store.get();
  return (
    state.reported.has(id) ||
    reports.some(
      ({ type, targetId, byUid }) =>
        type === KIND && targetId === id && (!me.uid || byUid === me.uid),
    )
  );
}
