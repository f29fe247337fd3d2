/*
 * Shows a one-line summary of the item's parameter names; a tap on it opens the full cover.
 * Grouped names have precedence over ungrouped ones, up to a fixed number.
 */
import { flatMap } from "../../shared/values/arrays";
import type { App } from "../app/app";
import { fill } from "../kit";
import type { ItemProps } from "../model/documents";
import { coverOpener, summaryRow } from "./content-module";

const maxNames = 2;

export default function parameters(target: HTMLElement, _config: object, { product }: App) {
  product.onLoad("props", (props) => {
    if (props?.propsList || props?.groupProps?.length) fill(target, summaryRow("", "参数", summarise(props)));
  });
  target.addEventListener("click", coverOpener("detail-m/mods/module-props/cover"));
}

/** The first names, with dots where there are likely to be more. */
function summarise({ groupProps, propsList }: ItemProps) {
  const records = flatMap(groupProps ?? [], (groups) =>
    flatMap(Object.values(groups), (group) => group ?? []),
  );
  const names = flatMap(records, (record) => {
    const keys = Object.keys(record);
    // Names from the first empty key onwards are dropped from a record.
    return keys.includes("") ? keys.slice(0, keys.indexOf("")) : keys;
  }).slice(0, maxNames);

  // Two names already found count as "more", because the slice may have cut others. With A from
  // the groups and B, C ungrouped, B is added and C sets the dots: "A B...".
  let hasMore = names.length === maxNames;
  for (const { key } of flatMap(propsList ?? [], ({ baseProps }) => baseProps ?? [])) {
    if (key && names.length < maxNames) names.push(key);
    else hasMore = true;
  }
  return names.join(" ") + (hasMore ? "..." : "");
}
