import { h } from "../../../src/platform/components";
import type { Goods } from "../../shared/module-data";
import { isWide } from "./device";
import { GoodsCard } from "./goods-card";

/** Goods per row. */
export const columns = isWide ? 3 : 2;

interface Props {
  module: string;
  items: Goods[];
  rowIndex: number;
}

export function GoodsGrid({ module, items, rowIndex }: Props) {
  return (
    <div className="goods-grid" style={{ gridTemplateColumns: `repeat(${columns}, 1fr)` }}>
      {items.map((goods, index) => (
        <GoodsCard
          key={goods.itemId}
          goods={goods}
          module={module}
          position={rowIndex * columns + index + 1}
        />
      ))}
    </div>
  );
}
