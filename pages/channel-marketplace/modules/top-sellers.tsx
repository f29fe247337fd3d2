/*
 * Renders a ranking in the order of the data: an item's place is both its badge and its logged
 * position, and its reason takes the place of the detail line.
 */
import { h } from "../../../src/platform/components";
import { GoodsCard, singleRow } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./top-sellers.css";

export default function TopSellers({ data: { items } }: ModuleProps<"@orvq/pmod-top-sellers">) {
  return (
    <div className="panel top-sellers">
      {items.map((goods, index) => (
        <GoodsCard
          key={goods.itemId}
          goods={goods}
          shape="wide"
          badge={String(index + 1)}
          reason={goods.reason}
          module="top"
          position={index + 1}
        />
      ))}
    </div>
  );
}
TopSellers.getModuleRows = singleRow;
// Three goods give 40 + 3 * 250 = 790.
TopSellers.getModuleRowHeight = ({ items }: { items: unknown[] }) => 40 + items.length * 250;
