// What the modules of the recruitment site share. Each has its own rule for the language.

import {
  pagePlatformPreHost,
  pageUrlCodeMap,
  recruitmentHost,
  recruitmentImages,
  recruitmentPagesPath,
} from "../../shared/settings/merchant";
import { parseQuery } from "../../shared/urls/query";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import { isOn } from "../module-data";

export type Language = "zh" | "en";
export type PageName = keyof typeof pageUrlCodeMap.zh;

export const PAGES = {
  INDEX: "INDEX",
  BIZ: { index: "biz", PLATFORM: "PLATFORM", STRAIGHT: "STRAIGHT", BRAND: "BRAND", ABROAD: "ABROAD" },
  ENTER: { index: "enter", STANDARD: "STANDARD", HOT: "HOT" },
  POLICY: "POLICY",
  POLICY_LIST: "POLICY_LIST",
  POLICY_DETAIL: "POLICY_DETAIL",
  CROSS: "CROSS",
  GROW: "GROW",
} as const;

export const isPreRelease = (developerNetwork: string) =>
  [developerNetwork, "beta-", "pre-", "test"].some((mark) => location.host.includes(mark));

export function pageUrl(page: PageName, language: Language, isPre = false) {
  const base = `//${isPre ? pagePlatformPreHost : recruitmentHost}${recruitmentPagesPath}`;
  return `${base}${pageUrlCodeMap[language][page]}?zvh_biz=lmr&lang=${language}`;
}

/** "lang=en" counts anywhere in the query, but not behind a letter. */
export const languageInQuery = (): Language => (/[^a-zA-Z]lang=en/.test(location.search) ? "en" : "zh");

/** What follows the URL's first "?", also where that is in the fragment. */
export const pageQuery = () => parseQuery(/\?([^#]*)/.exec(location.href)?.[1] ?? "");

export const openWindow = (url: string) => window.open(url, "_blank", "noopener");

export const image = (name: string) => `${recruitmentImages}/${name}.svg`;

/** The module's data, unless its editors have switched to the built-in one. */
export function chooseData(data: UnknownRecord, builtIn: UnknownRecord) {
  if (!isOn(asRecord(data.useBuildIn).buildIn)) return data;
  console.log("使用内置配置");
  return builtIn;
}
