/** Adds what the page platform writes into each item of a data set. The page reads none of it. */
export const withBookkeeping = <Item extends object>(dataSetId: number, items: Item[]) =>
  items.map((item, index) => {
    const position = index + 1;
    const id = String(dataSetId * 1000 + position);
    return {
      ...item,
      distinctId: id,
      id,
      dataSetId,
      __pos__: position,
      __track__: `${dataSetId}.${id}.0.0.${position}`,
    };
  });
