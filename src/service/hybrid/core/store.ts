import type { WatchId } from "../../../platform/contracts/hybrid";

/** Watches and sounds, by the ids that the page was given. */
export function store() {
  const values = new Map<string, unknown>();
  let count = 0;
  const _getCUID = () => ++count;

  return {
    _getCUID,
    _store: {
      set(...args: [WatchId, unknown] | [unknown]) {
        const [id, value] = args.length === 2 ? args : [_getCUID(), args[0]];
        values.set(String(id), value);
        return id;
      },
      get: (id: WatchId) => values.get(String(id)),
      remove(id: WatchId) {
        values.delete(String(id));
      },
    },
  };
}
