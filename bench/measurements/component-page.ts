/*
 * Measures the largest paint of the import channel's page, however it is served, beside a static
 * copy of it.
 */
import { pageLocation } from "../../pages/import-channel/location.ts";
import { compareWithStaticCopy, waysToServe } from "../page-load/compare.ts";

const url = `http://${pageLocation.host}${pageLocation.path}`;

export const measurement = compareWithStaticCopy(
  "The import channel, a component page,",
  ...waysToServe({ url, firstScreen: "[mod-name=pmod-goods-pairs] .goods" }),
);
