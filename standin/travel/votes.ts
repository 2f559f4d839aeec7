import regions from './regions.json' with { type: 'json' };

const OPENS_AT = Date.parse('2026-11-28T00:00:00+08:00');
export const ENDS_AT: number = Date.parse('2026-12-05T12:00:00+08:00');

/** The crowd votes all week, each region at a pace of its own, so that places change hands. */
function crowdVotes({ code, votes }: (typeof regions)[number], now: number): number {
  const passed = Math.min(1, Math.max(0, (now - OPENS_AT) / (ENDS_AT - OPENS_AT)));
  const pace = 0.7 + (Number(code) % 9) / 12;
  return Math.round(votes * (0.3 + 0.7 * passed ** pace));
}

/** All regions, the leading one first; an asterisk marks a city that many want to see. `given` holds what members and their guests have cast. */
export function standings(given: ReadonlyMap<string, number>, now: number) {
  return regions
    .map((region) => ({
      ...region,
      votes: crowdVotes(region, now) + (given.get(region.code) ?? 0),
      cities: region.cities.split(' ').map((name) => ({
        name: name.replace('*', ''),
        hot: name.startsWith('*'),
      })),
    }))
    .sort((a, b) => b.votes - a.votes)
    .map((region, i) => ({ ...region, rank: i + 1 }));
}
