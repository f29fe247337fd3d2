import { isObject } from "../../shared/values/objects";
import { all, bridge, Cell, type CellLoader, literal, type SubscribeOptions } from "./cell";
import { clone, isEqual } from "./deep";
import { definitionsOf } from "./definitions";

export type NamesOf<Values> = readonly (keyof Values)[];
export type ValuesAt<Values, Names extends NamesOf<Values>> = {
  -readonly [Index in keyof Names]: Values[Names[Index]];
} & unknown[];

type Setter<Value> = (value: Value | undefined) => void;

/** Which keys a definition serves: one name or other key, those that pass a test, or all. */
type Filter = string | number | boolean | ((key: unknown) => boolean) | { test?(key: unknown): boolean };

interface Definition {
  filter: Filter;
  creator: Cell | ((key: unknown) => Cell);
  level: number;
}

/** An object that serves as a key holds its cell itself. */
const cellProperty = "_dm_Mod";

const priorityOf = (filter: Filter) => (typeof filter === "string" ? 8 : typeof filter === "object" ? 5 : 2);

function matches(filter: Filter, key: unknown) {
  if (typeof filter === "function") return filter(key);
  if (typeof filter === "boolean") return filter;
  if (typeof filter !== "object" || !filter.test) return filter === key;
  return (typeof key === "string" || !(filter instanceof RegExp)) && filter.test(key);
}

/**
 * Named values that compute themselves from each other: each when it is first asked for, and again, synchronously,
 * when a source changes. `Values` gives the type of each name.
 */
export default class Model<Values> {
  static _createModel = <Value>(loader?: CellLoader<Value>) => new Cell(loader);
  static _createLiteral = literal;
  static _createBridge = bridge;
  static _all = all;
  static _isEqual = isEqual;
  static _clone = clone;
  static _mix = Object.assign;

  /** The last one that matches a key serves it. */
  private _modDef: Definition[] = [];
  private _modMap: Record<string, unknown> = Object.create(null);

  /** Defines a name by its value, or by a loader that may deliver any number of times. */
  add<Name extends keyof Values & string>(
    name: Name,
    { value, load }: { value?: Values[Name]; load?(deliver: Setter<Values[Name]>): void },
  ) {
    if (value !== undefined) this._addModel(name, new Cell((resolve) => resolve(value)));
    else if (load) this._addModel(name, new Cell((resolve) => load((next) => resolve(next))));
  }

  /** The three common kinds of values, as short forms of `add`. */
  definitions() {
    return definitionsOf<Values>(this);
  }

  /** Replaces a value, unless the new one equals it. `load` gets a copy to work on. */
  update<Name extends keyof Values>(
    name: Name,
    { value, load }: { value?: Values[Name]; load?(copy: Values[Name], set: Setter<Values[Name]>): void },
  ) {
    const cell = this._getModel(name);
    this.onLoad(name, (current) => {
      const set: Setter<Values[Name]> = (next) => {
        if (!isEqual(next, current)) cell?.resolve(next);
      };
      if (load) load(clone(current), set);
      else set(value);
    });
  }

  /** Calls the handler as soon as all names have a value, and again with each new one. */
  onChange<Name extends keyof Values>(
    name: Name,
    handler: (value: Values[Name]) => void,
    options?: SubscribeOptions,
  ): void;
  onChange<const Names extends NamesOf<Values>>(
    names: Names,
    handler: (...values: ValuesAt<Values, Names>) => void,
    options?: SubscribeOptions,
  ): void;
  onChange(names: unknown, handler: Function, options?: SubscribeOptions) {
    this.subscribe(names, handler, options);
  }

  /** Calls the handler once; before it returns, if the values are there. */
  onLoad<Name extends keyof Values>(name: Name, handler: (value: Values[Name]) => void): void;
  onLoad<const Names extends NamesOf<Values>>(
    names: Names,
    handler: (...values: ValuesAt<Values, Names>) => void,
  ): void;
  onLoad(names: unknown, handler: Function) {
    this.subscribe(names, handler, { once: true });
  }

  /** Maps the values of each store; `onDone` gets the results when the last store has delivered. */
  onMap<Theirs, const Names extends NamesOf<Theirs>, Result>(
    stores: Model<Theirs>[],
    names: Names,
    map: (this: Model<Theirs>, ...values: ValuesAt<Theirs, Names>) => Result,
    onDone: (results: Result[]) => void,
  ) {
    const results: Result[] = [];
    stores.forEach((store, index) => {
      store.onLoad(names, (...values) => {
        results[index] = map.apply(store, values);
        if (index === stores.length - 1) onDone(results);
      });
    });
  }

  _addModel(filter?: Filter, creator?: Definition["creator"], level = 0) {
    if (!filter || !creator) return;
    const outranks = (other: Definition) =>
      (other.level - level || priorityOf(other.filter) - priorityOf(filter)) > 0;
    // Inserted in its place, since older engines don't sort stably.
    const place = this._modDef.findIndex(outranks);
    this._modDef.splice(place < 0 ? this._modDef.length : place, 0, { filter, creator, level });
  }

  _getModel(key: unknown): Cell | null {
    const [cache, property] = this._map(key);
    const cached = cache[property];
    if (cached instanceof Cell) return cached;
    for (let index = this._modDef.length - 1; index >= 0; index--) {
      const { filter, creator } = this._modDef[index]!;
      if (!matches(filter, key)) continue;
      if (filter === key) this._modDef.splice(index, 1);
      const cell = creator instanceof Cell ? creator : creator(key);
      cache[property] = cell;
      return cell;
    }
    return null;
  }

  /** Where the cell of a key is cached. */
  _map(key: unknown): [cache: Record<string, unknown>, property: string] {
    return isObject(key) ? [key, cellProperty] : [this._modMap, String(key)];
  }

  private subscribe(names: unknown, handler: Function, options?: SubscribeOptions) {
    if (Array.isArray(names)) {
      const cells = names.map((name) => this._getModel(name));
      all(cells, options).then((values) => void handler(...values), undefined, options);
    } else this._getModel(names)?.then((value) => void handler(value), undefined, options);
  }
}
