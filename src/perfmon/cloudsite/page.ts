// What a page of the marketing site says of itself.
import { attempt } from "../../shared/guarded";
import { domainRegistryHost } from "../../shared/settings/cloud";

declare global {
  interface Window {
    /** Only on pages of the page builder. */
    $PAGE_CONFIG?: { version?: string | number; id?: string | number; env?: string };
    /** The page clock at the start of the body, and after the markup of the first screen. */
    _performance_domStart?: number;
    _performance_domEnd?: number;
  }
}

const pageTypes = {
  /** The page builder's new format: rendered statically, not so, or with static rendering switched off. */
  a: "新规范且静态化",
  b: "新规范未静态化",
  f: "新规范关闭静态化",
  /** Its old format. */
  c: "旧规范",
  /** Hand-written. */
  d: "源码页面",
  /** From the template platform. */
  e: "Kalvo页面",
  other: "未知",
};
type PageType = keyof typeof pageTypes;

const typesByPageVersion = new Map<unknown, PageType>([
  ["3", "a"],
  ["2", "b"],
  ["5", "f"],
]);

const metaProperty = (name: string) =>
  document.querySelector<HTMLMetaElement>(`meta[property="${name}"]`)?.content;

function detectPageType(): PageType | undefined {
  const config = window.$PAGE_CONFIG;
  if (!config) return document.querySelector(".layout-grid-0") ? "e" : "d";
  return String(config.version) === "2" ? typesByPageVersion.get(metaProperty("page:version")) : "c";
}

let detected: PageType | undefined;
const pageType = () => (detected ??= attempt(detectPageType) ?? "other");

export const getPageTypeText = () => pageTypes[pageType()];
export const isPagorinNewVersion = () => ["a", "b", "f"].includes(pageType());
export const isPagorinOldVersion = () => pageType() === "c";
export const isPagorin = () => isPagorinNewVersion() || isPagorinOldVersion();
export const openStaticRender = () => pageType() === "a";

export const getPageId = () => metaProperty("page:id") || window.$PAGE_CONFIG?.id || "";
export const getHtmlStartTime = () => window._performance_domStart || 0;
export const getHtmlReadyTime = () => window._performance_domEnd || 0;

const minDesktopWidthPx = 768;

export const getTerminal = () =>
  /android|iphone|ipod|windows phone/i.test(navigator.userAgent) || window.innerWidth < minDesktopWidthPx
    ? "H5"
    : "PC";

const registryPaths = [
  "/nametrade/domainshow",
  "/domain/parking",
  "/hosting/ipvisit_stop",
  "/hosting/expire",
  "/hosting/manual_stop",
];

/** Notices for blocked and parked domains, and the sellers' workshop. */
export const isExcludedPage = () =>
  [
    "beian/beian-block",
    "lumeria-seller-workshop",
    ...registryPaths.map((path) => domainRegistryHost + path),
  ].some((part) => location.href.includes(part));
