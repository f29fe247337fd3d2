import { pageLocation } from "../../pages/channel-marketplace/location.ts";
import { compareWithStaticCopy, waysToServe } from "../page-load/compare.ts";

const url = `http://${pageLocation.host}${pageLocation.path}`;

// The first screen is complete once the parser has reached its last module.
export const measurement = compareWithStaticCopy(
  "The campaign page",
  ...waysToServe({ url, firstScreen: "[mod-name=pmod-goods-pairs] .goods" }),
);
