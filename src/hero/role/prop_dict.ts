/** Properties as tables and templates write them. */
export interface PropRecord {
  readonly [key: string]: number | PropRecord;
}

type Value = number | PropDict;
/** Nothing means the property itself, as an empty cell of a table does. */
type SubKey = string | number | null | undefined;
type Given = Value | PropRecord | null | undefined;

/** Their values name an element and a summon: a later one takes the place of the earlier one. */
const assigned: ReadonlySet<string> = new Set(['SK_ETYPE', 'SK_SU_ID']);

/** Nothing is ever written into it. */
const nothing = new Map<string, Value>();

/**
 * A fighter's numbers. A property is one number, or a dictionary with a number for each element, skill or status;
 * there, "0" counts for all of them, and of a property that is one number, "0" is that number.
 */
export class PropDict {
  /** A map of its own comes with the first value: most of a fighter's many dictionaries stay empty. */
  private held: Map<string, Value> = nothing;

  constructor(record?: PropRecord) {
    if (record) this.init(record);
  }

  get keys(): string[] {
    return [...this.held.keys()];
  }

  /** Begins anew with these. */
  init(record: PropRecord): this {
    this.reset();
    for (const key in record) this.setValue(key, null, record[key]);
    return this;
  }

  reset(): this {
    this.held = nothing;
    return this;
  }

  /** 0 for what is not there; null when a sub-key is asked of a property that has none. */
  getValue(key: string): Value;
  getValue(key: string, subKey: string | number): number | null;
  getValue(key: string, subKey?: string | number): Value | null {
    const value = this.held.get(key);
    if (subKey === undefined) return value ?? 0;
    if (value instanceof PropDict) return value.getValue(String(subKey));
    return value !== undefined && isAll(subKey) ? value : null;
  }

  /** The number itself, 0 where there is none. */
  getNumber(key: string, subKey: string | number = '0'): number {
    const value = this.held.get(key);
    if (typeof value !== 'object') return value !== undefined && isAll(subKey) ? value : 0;
    // Every fighter asks for bonuses in every frame, and hardly any has them.
    const inner = value.held === nothing ? 0 : value.held.get(String(subKey));
    return typeof inner === 'number' ? inner : 0;
  }

  /** A record is copied, a dictionary is shared. */
  setValue(key: string, subKey: SubKey, value: Given): this {
    if (value === null || value === undefined) return this;
    if (subKey === null || subKey === undefined || this.isOwnNumber(key, subKey, value))
      this.put(key, toValue(value));
    else this.nested(key).setValue(String(subKey), null, value);
    return this;
  }

  addValue(key: string, subKey: SubKey, value: Given): this {
    if (value === null || value === undefined) return this;
    if (assigned.has(key)) return this.setValue(key, subKey, value);
    if (subKey === null || subKey === undefined || this.isOwnNumber(key, subKey, value))
      this.add(key, toValue(value));
    else this.nested(key).addValue(String(subKey), null, value);
    return this;
  }

  /** Multiplies every amount; what names an element or a summon is none. */
  setScale(factor: number): this {
    if (!Number.isFinite(factor)) return this;
    for (const [key, value] of this.held) {
      if (assigned.has(key)) continue;
      if (value instanceof PropDict) value.setScale(factor);
      else this.put(key, value * factor);
    }
    return this;
  }

  /** Adds all of another one. */
  compose(other: PropDict | null | undefined): this {
    if (!other) return this;
    for (const [key, value] of other.held) {
      if (typeof value === 'number') this.add(key, value);
      else if (assigned.has(key)) this.nested(key).assign(value);
      else this.nested(key).compose(value);
    }
    return this;
  }

  /** Drops every 0 and every empty dictionary. It reads the same, and far sooner when many are read in turn. */
  trim(): this {
    const counts = (value: Value) =>
      typeof value === 'number' ? value !== 0 : value.trim().held !== nothing;
    const kept = [...this.held].filter(([, value]) => counts(value));
    this.held = kept.length > 0 ? new Map(kept) : nothing;
    return this;
  }

  clone(): PropDict {
    return new PropDict().compose(this);
  }

  /** Takes over the values of another one, and keeps what that one lacks. */
  assign(other: PropDict | PropRecord | null | undefined): this {
    const source = other instanceof PropDict ? other : new PropDict(other ?? {});
    for (const [key, value] of source.held) {
      if (typeof value === 'number') this.put(key, value);
      else this.nested(key).assign(value);
    }
    return this;
  }

  /** Becomes equal to the record. Its dictionaries stay the same objects. */
  overwrite(record: PropRecord): this {
    for (const key of this.held.keys()) if (!Object.hasOwn(record, key)) this.held.delete(key);
    for (const key in record) {
      const value = record[key];
      if (typeof value === 'number') this.put(key, value);
      else this.nested(key).overwrite(value);
    }
    return this;
  }

  private put(key: string, value: Value): void {
    if (this.held === nothing) this.held = new Map();
    this.held.set(key, value);
  }

  private add(key: string, value: Value): void {
    const own = this.held.get(key);
    if (typeof value === 'number') this.put(key, (typeof own === 'number' ? own : 0) + value);
    else if (own instanceof PropDict) own.compose(value);
    else this.put(key, value);
  }

  private isOwnNumber(key: string, subKey: string | number, value: Given): boolean {
    return isAll(subKey) && typeof value === 'number' && !(this.held.get(key) instanceof PropDict);
  }

  /** The dictionary of a property; it takes the place of a number. */
  private nested(key: string): PropDict {
    const own = this.held.get(key);
    if (own instanceof PropDict) return own;
    const dictionary = new PropDict();
    this.put(key, dictionary);
    return dictionary;
  }
}

function isAll(subKey: string | number): boolean {
  return subKey === '0' || subKey === 0;
}

function toValue(value: Value | PropRecord): Value {
  return typeof value === 'number' || value instanceof PropDict ? value : new PropDict(value);
}
