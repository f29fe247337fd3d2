import { withoutSecrets } from "../../../../shared/reporting/credential-removal";
import { asString } from "../../../../shared/values/objects";
import { quietly } from "../../../common/quietly";

/**
 * A value of the page's query, else the start parameter that the payment app opened the page with, else "". It is
 * there to be logged and handed on, and may be a URL.
 */
export const pageParam = (name: string) => withoutSecrets(readParam(name));

function readParam(name: string) {
  const value = new RegExp(`\\b${name}=([^&]+)`).exec(location.search)?.[1];
  if (!value) return asString(window.CoinveraJSBridge?.startupParams?.[name]);
  return quietly(() => decodeURIComponent(value), console.warn) ?? value;
}

/** What the document says of itself. A later meta tag replaces an earlier one until both are known. */
export function documentMarks() {
  let spmA = "";
  let bizType = "";
  for (const { name, content } of document.querySelectorAll("meta")) {
    if (name === "data-aspm") spmA = content;
    if (name === "data-bizType") bizType = content;
    if (spmA && bizType) break;
  }
  return { spmA, spmB: document.body?.getAttribute("data-aspm") ?? "", bizType };
}
