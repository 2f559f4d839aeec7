export interface Overview {
  season: Season;
  /** Provinces with their cities. */
  regions: Region[];
  /** The places that lead. */
  top: Place[];
  totalVotes: number;
  /** Null when the server did not say how the member stands. */
  me: Me | null;
  messages: Postcard[];
}

export interface Season {
  name: string;
  endAt: number;
  /** Days that are left, for a season without an end; null when nobody says. */
  days: number | null;
}

export interface Place {
  code: string;
  name: string;
  votes: number;
  /** 0 when it has none. */
  rank: number;
}

export interface Region extends Place {
  /** The name of the region in one sign. */
  short: string;
  hot: boolean;
  cities: City[];
}

export interface City {
  name: string;
  hot: boolean;
}

export interface Me {
  /** Votes that the member can still give. */
  votes: number;
  /** Votes that were given today. */
  spent: number;
  earned: number;
  /** Most votes a day. */
  voteCap: number;
  tasks: Task[];
  inviteCount: number;
  code: string;
}

export interface Task {
  id: string;
  title: string;
  /** So many votes it earns. */
  reward: number;
  target: number;
  progress: number;
  done: boolean;
  claimed: boolean;
}

export interface Postcard {
  id: string;
  uid: string;
  name: string;
  text: string;
  ts: number;
  /** Both empty without a region. */
  regionName: string;
  short: string;
  likes: number;
  liked: boolean;
}

export interface Invite {
  url: string;
  /** How many members the link has reached. */
  count: number;
}
