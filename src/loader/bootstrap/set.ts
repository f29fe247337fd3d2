/** A polyfill of `Set` on an array, which is enough for the small sets of pages. */
export class SmallSet<T> {
  private items: T[] = [];

  constructor(values?: Iterable<T> | null) {
    for (const value of values || []) this.add(value);
  }
  get size() {
    return this.items.length;
  }
  has(value: T) {
    return this.items.includes(value);
  }
  add(value: T) {
    // -0 is stored as 0, as in a native Set.
    if (!this.has(value)) this.items.push(value === 0 ? (0 as T) : value);
    return this;
  }
  delete(value: T) {
    const had = this.has(value);
    // A new array, so that a running loop misses nothing.
    this.items = this.items.filter((item) => ![item].includes(value));
    return had;
  }
  clear() {
    this.items = [];
  }
  forEach(callback: (value: T, same: T, set: this) => void, self?: unknown) {
    for (const item of this.items) callback.call(self, item, item, this);
  }
  values() {
    return this.items[Symbol.iterator]();
  }
  keys() {
    return this.values();
  }
  entries() {
    return this.items.map((item): [T, T] => [item, item])[Symbol.iterator]();
  }
  [Symbol.iterator]() {
    return this.values();
  }
}
