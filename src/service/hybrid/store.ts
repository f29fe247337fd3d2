type Id = string | number;

/** What watches and sounds leave behind, by the id that the page has of them. */
export function store() {
  const values: Record<Id, unknown> = {};
  let count = 0;
  const _getCUID = () => ++count;

  return {
    _getCUID,
    _store: {
      set(...args: [Id, unknown] | [unknown]) {
        const id = args.length > 1 ? (args[0] as Id) : _getCUID();
        values[id] = args.pop();
        return id;
      },
      get: (id: Id) => values[id],
      remove(id: Id) {
        delete values[id];
      },
    },
  };
}
