import { globalScope } from "../../shared/runtime";

declare global {
  interface Document {
    /** The version of Internet Explorer whose behaviour the document gets. */
    documentMode?: number;
  }
}

/** Versions of the browser's engine; those of other engines are undefined. */
export type BrowserFlags = Record<"webkit" | "gecko" | "trident" | "ie" | "ieMode", number | undefined>;

export function readBrowserFlags(): BrowserFlags {
  const userAgent = globalScope.document ? navigator.userAgent : "";
  const version = (pattern: RegExp) => {
    const [, digits = ""] = pattern.exec(userAgent) || [];
    // Only the first dot counts: "537.36.2" is 537.362.
    return Number(digits.replace(/^(\d*\.)|\./g, "$1")) || undefined;
  };
  const ie = version(/(?:MSIE |Trident.*rv[: ])([\d.]*)/);
  return {
    webkit: version(/(?:Web[Kk]it|^(?!.*Web[Kk]it).*Safari)\/?([\d.]*)/),
    // 0.1 and 1 stand for "this engine, version unknown".
    gecko: userAgent.includes("Gecko") ? version(/rv:([\d.]*)/) || 0.1 : undefined,
    trident: version(/Trident\/([\d.]*)/) || (ie && 1),
    ie,
    ieMode: ie && (document.documentMode || ie),
  };
}
