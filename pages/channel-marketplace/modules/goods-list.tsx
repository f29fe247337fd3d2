/*
 * Shows goods as wide cards, in rows that it cuts itself. Cutting and numbering both rest on
 * `perRow`, which is set once when the module is loaded.
 */
import { h } from "../../../src/platform/components";
import type { ModuleDataTypes } from "../../shared/module-data";
import { GoodsCard, isWide } from "../parts";
import type { ModuleProps } from "../parts/module-props";

type Name = "@orvq/pmod-goods-list";

const perRow = isWide ? 2 : 1;

export default function GoodsList({ data: { items }, rowIndex }: ModuleProps<Name>) {
  return (
    <div className="goods-grid">
      {items.map((goods, index) => (
        <GoodsCard
          key={goods.itemId}
          goods={goods}
          shape="wide"
          module="list"
          position={rowIndex * perRow + index + 1}
        />
      ))}
    </div>
  );
}
// At two per row, five goods give rows of 2, 2 and 1, and the last one gets position 2 * 2 + 0 + 1
// = 5. Undefined `items` give no rows.
GoodsList.getModuleRows = ({ items = [] }: Partial<ModuleDataTypes[Name]>) => {
  const rows: ModuleDataTypes[Name][] = [];
  for (let index = 0; index < items.length; index += perRow)
    rows.push({ items: items.slice(index, index + perRow) });
  return rows;
};
GoodsList.getModuleRowHeight = 270;
