/*
 * Turns the server's loose replies into the records that the page draws from. Each reader takes
 * unknown input and gives every field a definite type, so the sections need no checks of their
 * own. Entries that are no records become null, and the lists leave those out. The smaller readers
 * also serve replies that carry just one part, such as a single new postcard.
 */
import { type Fields, flag, isRecord, listOf, number, record, text } from '../../core/base/read';
import { cut } from '../../core/base/text';
import { nameOf, time } from '../../core/readers/read-fields';
import type { City, Me, Overview, Place, Postcard, Region, Season, Task } from './records';

/** Far more regions than the country has. */
const MOST_REGIONS = 100;

export function readOverview(sent: unknown): Overview {
  const { season, regions, top, totalVotes, me, messages } = record(sent);
  return {
    season: readSeason(record(season)),
    regions: listOf(regions, readRegion, MOST_REGIONS),
    top: readPlaces(top),
    totalVotes: number(totalVotes),
    me: isRecord(me) ? readMe(me) : null,
    messages: readPostcards(messages),
  };
}

function readSeason({ name, endAt, endDays, daysLeft }: Fields): Season {
  // `daysLeft` counts only when `endDays` gives null: -2 and 5 give 5, but 0 and 5 give 0.
  return { name: nameOf(name), endAt: time(endAt), days: daysOf(endDays) ?? daysOf(daysLeft) };
}

/**
 * A null that was sent means 0 days, while a negative or unreadable value means that nobody knows.
 */
function daysOf(value: unknown): number | null {
  if (value === null) return 0;
  const days = number(value, -1);
  return days < 0 ? null : days;
}

export function readPlaces(sent: unknown): Place[] {
  return listOf(sent, (entry) => (isRecord(entry) ? readPlace(entry) : null));
}

function readPlace({ code, name, votes, rank }: Fields): Place {
  return { code: text(code), name: nameOf(name), votes: number(votes), rank: number(rank) };
}

export function readRegion(sent: unknown): Region | null {
  if (!isRecord(sent)) return null;
  const { short, hot, cities } = sent;
  return {
    ...readPlace(sent),
    short: cut(text(short), 3),
    hot: flag(hot),
    cities: listOf(cities, readCity),
  };
}

function readCity(sent: unknown): City | null {
  const { name, hot } = record(sent);
  // A city without a name is left out, as it would have nothing to show.
  return nameOf(name) ? { name: nameOf(name), hot: flag(hot) } : null;
}

export function readMe({ votes, spent, earned, voteCap, tasks, inviteCount, code }: Fields): Me {
  return {
    votes: number(votes),
    spent: number(spent),
    earned: number(earned),
    voteCap: number(voteCap),
    tasks: listOf(tasks, readTask),
    inviteCount: number(inviteCount),
    code: text(code),
  };
}

export function readTask(sent: unknown): Task | null {
  if (!isRecord(sent)) return null;
  const { id, title, reward, target, progress, done, claimed } = sent;
  return {
    id: text(id),
    title: nameOf(title),
    reward: number(reward),
    target: number(target),
    progress: number(progress),
    done: flag(done),
    claimed: flag(claimed),
  };
}

/** Only so many of the newest postcards are kept. */
const MOST_POSTCARDS = 200;

/**
 * Used for the overview's postcards and for the separate list, so both obey the same limit.
 */
export function readPostcards(sent: unknown): Postcard[] {
  return listOf(sent, readPostcard, MOST_POSTCARDS);
}

/** Longer than any postcard that can be written. */
const LONGEST = 240;

export function readPostcard(sent: unknown): Postcard | null {
  if (!isRecord(sent)) return null;
  // `text` is not taken out here, because the name would hide the helper that reads the fields.
  const { id, uid, name, ts, regionName, short, likes, liked } = sent;
  return {
    id: text(id),
    uid: text(uid),
    name: nameOf(name),
    text: cut(text(sent.text), LONGEST),
    ts: time(ts),
    regionName: nameOf(regionName),
    short: nameOf(short),
    likes: number(likes),
    liked: flag(liked),
  };
}
