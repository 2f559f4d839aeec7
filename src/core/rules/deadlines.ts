/** The phone's own clock decides, at each paint and tap: one that is far off reaches no server over https. */
const VOTE_END_AT = Date.parse('2026-12-05T12:00:00+08:00');
const SHARE_OFF_AT = Date.parse('2026-12-04T18:00:00+08:00');
const QUIZ_END_AT = Date.parse('2026-12-29T00:00:00+08:00');

export function voteClosed(): boolean {
  return Date.now() >= VOTE_END_AT;
}

/** No new links are made in the last hours: their guests would come too late. */
export function shareOff(): boolean {
  return Date.now() >= SHARE_OFF_AT;
}

/** When it is not running, the server says so; this tells whether it is still to come. */
export function quizOver(): boolean {
  return Date.now() >= QUIZ_END_AT;
}
