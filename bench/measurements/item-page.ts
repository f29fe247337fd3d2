/*
 * Measures one sample item's page beside a static copy of its first screen.
 */
import { sampleItems } from "../../pages/item-detail/server.ts";
import { compareWithStaticCopy } from "../page-load/compare.ts";

export const measurement = compareWithStaticCopy("The item page", {
  url: `https://detail.lumeria.com/item.htm?id=${sampleItems["Two properties, one pair sold out"]}`,
  firstScreen: ".action-bar-wrap",
});
