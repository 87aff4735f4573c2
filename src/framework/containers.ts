/** Values by key, in the order of adding; 1 and "1" are two keys. It may change during a walk. */
export class HashDict<K, V> {
  private readonly map = new Map<K, V>();

  get size(): number {
    return this.map.size;
  }

  getValue(key: K): V | undefined {
    return this.map.get(key);
  }

  /** Replacing a value keeps its place. */
  setValue(key: K, value: V): void {
    this.map.set(key, value);
  }

  contains(key: K): boolean {
    return this.map.has(key);
  }

  /** Gives the removed value. */
  remove(key: K): V | undefined {
    const value = this.map.get(key);
    this.map.delete(key);
    return value;
  }

  /** Walks the entries that are there now, without those that are removed meanwhile. */
  forEach(callback: (key: K, value: V) => void): void {
    for (const key of this.keys()) {
      if (this.map.has(key)) callback(key, this.map.get(key) as V);
    }
  }

  keys(): K[] {
    return [...this.map.keys()];
  }

  values(): V[] {
    return [...this.map.values()];
  }

  clear(): void {
    this.map.clear();
  }
}
