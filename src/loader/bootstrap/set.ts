/** The language's `Set`, for browsers without it; made for the small sets of pages. */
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
    // -0 is kept as 0, as the language has it.
    if (!this.has(value)) this.items.push(value === 0 ? (0 as T) : value);
    return this;
  }
  delete(value: T) {
    const had = this.has(value);
    // A new list, so that a loop that is under way misses nothing.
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
