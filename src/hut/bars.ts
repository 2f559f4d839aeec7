/** The phone's own bars keep the colour of her paper at every hour. */
export const HUT_BARS = { status: '#F4F1EA', darkIcons: true, foot: '#F4F1EA' };
