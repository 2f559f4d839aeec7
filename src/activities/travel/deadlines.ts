/** The phone's own clock decides, at each paint and tap. */
const VOTE_END_AT = Date.parse('2026-12-05T12:00:00+08:00');
const SHARE_OFF_AT = Date.parse('2026-12-04T18:00:00+08:00');

export function voteClosed(): boolean {
  return Date.now() >= VOTE_END_AT;
}

/** No new links are made in the last hours: their guests would come too late. */
export function shareOff(): boolean {
  return Date.now() >= SHARE_OFF_AT;
}
