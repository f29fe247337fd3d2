import { compareWithStaticCopy } from "../page-load/compare.ts";

export const measurement = compareWithStaticCopy("The campaign page", {
  url: "http://pages.vendaro.com/act/winter",
  firstScreen: ".hero",
});
