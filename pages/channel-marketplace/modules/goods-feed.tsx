/*
 * Passes each row of the feed to `GoodsGrid`, which logs it as "feed".
 */
import { h } from "../../../src/platform/components";
import { columns, GoodsGrid, singleRow } from "../parts";
import type { ModuleProps } from "../parts/module-props";

export default function GoodsFeed({ data, rowIndex }: ModuleProps<"@orvq/pmod-goods-feed">) {
  return <GoodsGrid module="feed" items={data.items} rowIndex={rowIndex} />;
}
// `GoodsGrid` computes positions with this same number.
GoodsFeed.gSize = columns;
GoodsFeed.getModuleRows = singleRow;
GoodsFeed.getModuleRowHeight = 620;
