/*
 * Lays out one row of a module's goods as cards, and sets how many goods make a row.
 */
import { h } from "../../../src/platform/components";
import type { Goods } from "../../shared/module-data";
import { isWide } from "./device";
import { GoodsCard } from "./goods-card";

/** Goods in each of a module's rows, which all share one grid. */
export const columns = isWide ? 3 : 2;

interface Props {
  module: string;
  items: Goods[];
  rowIndex: number;
}

/**
 * Positions run on across rows: with 3 columns, the second item of row 1 gets 1 * 3 + 1 + 1 = 5.
 * This holds as long as the rows before are full.
 */
export function GoodsGrid({ module, items, rowIndex }: Props) {
  return (
    <div className="goods-grid">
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
