import type { Foreign } from "../../shared/foreign";
import { attempt, guarded, throwLater } from "../../shared/guarded";
import { isObject } from "../../shared/values/objects";

interface ResolveParams {
  /** No value follows this one. */
  last?: boolean;
}

export interface SubscribeOptions {
  once?: boolean;
}

/** `undefined` is "no value yet", and is ignored. */
type Resolve<Value> = (value: Value | undefined, params?: ResolveParams) => void;
export type CellLoader<Value> = (resolve: Resolve<Value>) => void;

interface Subscriber<Value> {
  handle(value: Value, params: ResolveParams): void;
  getParams: SubscribeOptions;
}

interface Thenable {
  then(onValue: (value: unknown) => void): unknown;
}

const isThenable = (value: unknown): value is Thenable => isObject(value) && typeof value.then === "function";

/** A value that may come later, and may change. Its loader runs when the first subscriber comes. */
export class Cell<Value = Foreign> {
  private value?: Value;
  private params: ResolveParams = {};
  private isStarted = false;
  private subscribers = new Set<Subscriber<Value>>();

  constructor(private loader?: CellLoader<Value>) {}

  /** Notifies all subscribers before it returns. */
  resolve: Resolve<Value> = (value, params = {}) => {
    if (value === undefined) return;
    this.value = value;
    this.params = params;
    for (const subscriber of Array.from(this.subscribers)) {
      // An earlier subscriber may have resolved the cell again: this one is then done, or gets the newer value.
      if (!this.subscribers.has(subscriber)) continue;
      if (params.last || subscriber.getParams.once) this.subscribers.delete(subscriber);
      subscriber.handle(this.value, this.params);
    }
  };

  /** Subscribes. The returned cell holds what `onValue` returns or, if that is a thenable, its values. */
  // biome-ignore lint/suspicious/noThenProperty: cells chain with promises and with each other
  then(
    onValue?: (value: Value) => unknown,
    onError?: (error: unknown) => void,
    options: SubscribeOptions = {},
  ): Cell {
    if (!this.isStarted) {
      this.isStarted = true;
      guarded(this.loader, undefined, this.resolve);
    }
    const derived = new Cell();
    const subscriber = { handle: feed(derived, onValue, onError), getParams: options };
    const hasValue = this.value !== undefined;
    if (this.value !== undefined) subscriber.handle(this.value, this.params);
    if (!hasValue || !(options.once || this.params.last)) this.subscribers.add(subscriber);
    return derived;
  }
}

function feed<Value>(derived: Cell, onValue?: (value: Value) => unknown, onError?: (error: unknown) => void) {
  let latest: Thenable | undefined;

  function pass(value: Value, params: ResolveParams) {
    const result = onValue?.(value);
    if (!isThenable(result)) derived.resolve(result === undefined ? value : result, { ...params });
    else if (result !== latest) {
      latest = result;
      result.then((inner) => {
        if (result === latest) derived.resolve(inner, { ...params, last: false });
      });
    }
  }

  function fail(error: unknown) {
    guarded(onError, undefined, error);
    throwLater(error);
  }

  return (value: Value, params: ResolveParams) => attempt(() => pass(value, params), fail);
}

export const literal = <Value>(value: Value) => new Cell<Value>((resolve) => resolve(value, { last: true }));

/** Passes on the values of a cell that is asked for only when somebody subscribes. */
export const bridge = <Value>(source: () => Cell<Value>) =>
  new Cell<Value>((resolve) => {
    source().then((value) => resolve(value));
  });

/** The values of several cells in one array, once each has one. A missing cell counts as null. */
export function all(cells: (Cell | null)[] = [], options?: SubscribeOptions): Cell<unknown[]> {
  const [first] = cells;
  if (!cells.length) return literal<unknown[]>([]);
  if (first && cells.length === 1) return bridge(() => first.then((value) => [value], undefined, options));
  return new Cell((resolve) => {
    const values: unknown[] = cells.map(() => undefined);
    cells.forEach((cell, index) => {
      const put = (value: unknown) => {
        values[index] = value;
        if (!values.includes(undefined)) resolve(values);
      };
      if (cell) cell.then(put, undefined, options);
      else put(null);
    });
  });
}
