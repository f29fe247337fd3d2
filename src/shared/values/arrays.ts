/** `arrays.flat()`, which is newer than the phones we serve. */
export const flatten = <Item>(arrays: (Item | Item[])[]) => ([] as Item[]).concat(...arrays);

/** `Array.prototype.flatMap`, which is newer than the phones we serve. */
export const flatMap = <Item, Result>(
  items: readonly Item[],
  map: (item: Item, index: number) => readonly Result[],
) => ([] as Result[]).concat(...items.map(map));
