import { h } from "../../../src/platform/components";

/** "39.9" with a small currency sign and small decimals, and the list price struck out. Nothing without a price. */
export function Price({ price, listPrice }: { price?: string | number; listPrice?: string }) {
  if (!price) return null;
  const [yuan, cents] = String(price).split(".");
  return (
    <p className="price">
      <strong>
        <small>¥</small>
        {yuan}
        {cents && <small>.{cents}</small>}
      </strong>
      {listPrice && <del>¥{listPrice}</del>}
    </p>
  );
}
