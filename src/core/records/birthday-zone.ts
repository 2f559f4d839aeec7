import type { Person } from './person';

/** Somebody whose birthday is today. */
export interface BirthdayPerson extends Person {
  /** Empty when they keep the date to themselves. */
  birthdayText: string;
  wishCount: number;
  /** The account has sent its wish already. */
  wished: boolean;
}

export interface ReceivedWish extends Person {
  id: string;
  text: string;
  ts: number;
}

export interface Capsule {
  saved: boolean;
  canOpen: boolean;
  /** Empty while it is sealed. */
  text: string;
  createdAt: number;
  openAt: number;
  daysLeft: number;
}

/** The shared place of those whose birthday is today. */
export interface BirthdayZone {
  /** The server's key of the day. */
  today: string;
  serverTime: number;
  /** It is the account's own birthday. */
  isMine: boolean;
  birthdayText: string;
  birthdays: BirthdayPerson[];
  wishesReceived: ReceivedWish[];
  wishesSent: { toName: string; text: string; ts: number }[];
  wishCount: number;
  capsule: Capsule;
}
