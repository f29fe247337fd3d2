import { builtInColors, type ColorKind, type ColorTable, lookUpColor } from "./color-table";

declare global {
  interface Window {
    /** Replaces the cross-border site's colour table. */
    lmg_color_map?: ColorTable;
  }
}

const lastIosWithoutVariables = 9;

const page = typeof window === "undefined" ? undefined : window;
const table = page?.lmg_color_map ?? builtInColors;
const userAgent = page?.navigator?.userAgent ?? "";
const iosVersion = Number(/iPhone OS (\d+)_/i.exec(userAgent)?.[1] ?? 0);
const lacksVariables = /iPhone/i.test(userAgent) && iosVersion <= lastIosWithoutVariables;

/** One of the site's colours as a CSS variable, which a page's theme can change; any other as it is. */
export const convertColor = (color: string, kind: ColorKind) =>
  lacksVariables ? color : lookUpColor(table, color, kind);

export default convertColor;
