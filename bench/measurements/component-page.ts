import { compareWithStaticCopy } from "../page-load/compare.ts";

export const measurement = compareWithStaticCopy("The import channel, a component page,", {
  url: "http://pages.lumeria.com/wow/jinkou/act/index",
  firstScreen: ".import-banner",
});
