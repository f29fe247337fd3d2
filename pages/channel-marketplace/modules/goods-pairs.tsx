/*
 * Passes each row of paired goods to `GoodsGrid`, which logs it as "pairs".
 */
import { h } from "../../../src/platform/components";
import { columns, GoodsGrid, singleRow } from "../parts";
import type { ModuleProps } from "../parts/module-props";

export default function GoodsPairs({ data, rowIndex }: ModuleProps<"@orvq/pmod-goods-pairs">) {
  return <GoodsGrid module="pairs" items={data.items} rowIndex={rowIndex} />;
}
// Has to match the number by which `GoodsGrid` counts positions.
GoodsPairs.gSize = columns;
GoodsPairs.getModuleRows = singleRow;
GoodsPairs.getModuleRowHeight = 620;
