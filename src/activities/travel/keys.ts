/** The region that the member voted for last. */
export const KEY_MY_CODE = 'qnl.travel.mycode';
/** The newest overview, so that the journey shows at once. */
export const KEY_OVERVIEW = 'qnl.travel.overview.v2';
