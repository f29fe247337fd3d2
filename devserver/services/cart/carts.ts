export interface CartLine {
  itemId: string;
  /** "" for an item without SKUs. */
  skuId: string;
  amount: number;
  /** The services that were chosen with it last: "service|option-service|option". */
  service?: string;
}

type LineKey = { itemId: string; skuId?: string };

const isLine =
  ({ itemId, skuId = "" }: LineKey) =>
  (line: CartLine) =>
    line.itemId === itemId && line.skuId === skuId;

/** The one cart of each signed-in nick, on all sites: `marketplace.state(Carts)`. */
export class Carts {
  private lines = new Map<string, CartLine[]>();

  /** The newest line first; none for a visitor who isn't signed in. */
  list(nick: string | undefined): readonly CartLine[] {
    return this.lines.get(nick ?? "") ?? [];
  }

  /** The number of lines, which is what the bars show. */
  count(nick: string | undefined) {
    return this.list(nick).length;
  }

  /** Adds to the amount of the line with this item and SKU, or starts one. Returns the line. */
  add(nick: string, { itemId, skuId = "", amount = 1, service }: LineKey & Partial<CartLine>): CartLine {
    if (!Number.isSafeInteger(amount) || amount < 1) throw new RangeError(`${amount} is no amount.`);
    const before = this.list(nick).find(isLine({ itemId, skuId }));
    const line = { itemId, skuId, amount: amount + (before?.amount ?? 0), ...(service && { service }) };
    this.lines.set(nick, [line, ...this.list(nick).filter((other) => other !== before)]);
    return line;
  }

  /** False when there was no such line. */
  remove(nick: string, key: LineKey) {
    const found = this.list(nick).find(isLine(key));
    this.lines.set(
      nick,
      this.list(nick).filter((line) => line !== found),
    );
    return !!found;
  }
}
