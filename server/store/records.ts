// What is stored of a player. Plain data: it goes into a file as it is. Times are seconds since 1970.

/** How much of something, by its id. */
export type Counts = Record<string, number>;

export interface Affix {
  id: number;
  /** How far above its base value it was rolled, as a share. */
  roll: number;
  /** How often it was refined. */
  refined: number;
}

export interface Piece {
  id: number;
  config: number;
  level: number;
  rare: number;
  affixes: Affix[];
  /** Wear set and position, both 0 while it lies in a bag. */
  set: number;
  pos: number;
  locked: boolean;
  isNew: boolean;
  upgrades: number;
  rerolls: number;
  /** Affixes of an open re-roll, to be kept or dropped. */
  rerolled: Affix[];
  /** What an open refine offers. */
  refines: Affix[];
}

export interface Gem {
  id: number;
  config: number;
  level: number;
  /** Its level when it was found. */
  origin: number;
  affix: number;
  /** Equipment position and slot, both 0 while it is loose. */
  pos: number;
  slot: number;
  locked: boolean;
  isNew: boolean;
}

export interface StageRecord {
  /** Seconds of the fastest pass. */
  time: number;
  dps: number;
  /** Star boxes 1 to 3: reached, and taken. */
  reached: boolean[];
  taken: boolean[];
}

export interface Blessing {
  id: number;
  level: number;
}

/** The battle that a role has open; a role has at most one. */
export interface Battle {
  id: number;
  mode: 'stage' | 'gold' | 'dungeon' | 'rift';
  /** Stage, difficulty of the dungeon adventure, or rift floor. */
  target: number;
  startedAt: number;
  won: number;
  lives: number;
  /** What the start has cost: a resource and its amount. */
  price: { kind: number; amount: number };
  blessings: Blessing[];
  /** Blessings of which the next won wave brings one. */
  options: Blessing[];
}

export interface Role {
  career: number;
  level: number;
  /** Levels gained beyond the highest. */
  peakLevel: number;
  careerLevel: number;
  createdAt: number;
  /** Seconds in the game. */
  played: number;
  /** When its last request came, and on which local day. */
  seenAt: number;
  day: number;
  resources: Counts;
  items: Counts;
  /** Uses of items that count towards a certain reward. */
  uses: Counts;
  /** What is counted by the day. */
  daily: Counts;
  combatValue: number;
  /** Slot of the skill bar -> skill. */
  skills: Counts;
  /** Specialization: sub-skill -> points. */
  points: Counts;
  pieces: Piece[];
  wearSet: number;
  bagLevel: number;
  /** Rarities to dismantle as they drop. */
  dismantle: number[];
  /** Kinds of pieces ever owned. */
  found: number[];
  gems: Gem[];
  openSlots: number[];
  slotLevel: number;
  stage: number;
  stages: Record<string, StageRecord>;
  goldPassed: boolean;
  /** Passed difficulties of the dungeon adventure, and the last one chosen. */
  difficulties: number[];
  difficulty: number;
  floor: number;
  floors: Record<string, { time: number; dps: number }>;
  battle: Battle | null;
  battles: number;
  artisan: number;
  party: number;
  exploredFrom: number;
  /** From when the camp gives stamina again. */
  giftAt: number;
  /** Advert point -> end of its cool-down. */
  adverts: Counts;
}

export interface Mail {
  id: number;
  title: string;
  content: string;
  sentAt: number;
  /** 0 for every career. */
  career: number;
  rewards: string[];
  taken: boolean;
  read: boolean;
}

/** One reward track of the pass. */
export interface Track {
  /** The paid tiers: advanced, collector's. */
  bought: [boolean, boolean];
  /** Levels taken of the free tier and of the two paid ones. */
  taken: [number[], number[], number[]];
}

export interface Pass {
  season: number;
  points: number;
  resets: number;
  gold: Track;
  jade: Track;
}

/** A privilege; without an end it lasts for ever. */
export interface Card {
  until: number | null;
  /** Days whose gift waits to be taken. */
  gifts: number;
}

export interface Account {
  uid: number;
  /** Name and sealed password, or the id of a player on the channel of a host, which vouches for it. */
  login: { channel: string; id: string; password: string };
  name: string;
  /** The name was never chosen. */
  unnamed: boolean;
  avatar: string;
  createdAt: number;
  /** From where the last request came, and when. */
  seat: { address: string; at: number };
  /** Yuan paid so far. */
  paid: number;
  day: number;
  week: number;
  loginDays: number;
  nextId: number;
  resources: Counts;
  /** What is counted by the day, by the week, and once for all. */
  daily: Counts;
  weekly: Counts;
  ever: Counts;
  /** What the first coupons were spent on. */
  firstCoupons: string;
  cards: Record<string, Card>;
  /** Upgrades, hardenings and forgings done. */
  crafted: { upgrades: number; hardenings: number; forgings: number };
  depot: Piece[];
  depotLevel: number;
  mails: Mail[];
  pass: Pass;
  /** Activities that the player has looked at. */
  seenActivities: number[];
  career: number;
  roles: Record<string, Role>;
}
