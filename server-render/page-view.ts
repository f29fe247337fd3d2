import type { PageDocument, PageInfo } from "../src/pagedata/api.ts";
import { withoutSecrets } from "../src/shared/reporting/credential-removal.ts";
import { isTrue } from "../src/shared/values/flags.ts";

const maxUrlLength = 1200;

/** What the server knows of the page view. It has no position where the page sends none. */
export function pageView(url: string, { pageInfo = {} }: PageDocument) {
  const link = new URL(url).searchParams.get("spm") ?? "";
  const [a, b] = link.split(".");
  return {
    logtype: 1,
    _p_url: withoutSecrets(url).slice(0, maxUrlLength),
    "spm-url": link,
    "spm-pre": a && b && `${a}.${b}.0.0`,
    "spm-cnt": isTrue(pageInfo.customConfig?.disableSendSpm) ? undefined : pagePosition(pageInfo),
    mansndlog: 1,
    pageName: pageInfo.gvlqPageName,
  };
}

function pagePosition({ spma, spmb, docSsrSwitch }: PageInfo) {
  if (!spma || !spmb) return undefined;
  const [b, pageId = ""] = spmb.split("/");
  // The pipeline tags it in the same way.
  return `${spma}.${docSsrSwitch === "on" ? `${b}/${pageId}ssry` : spmb}.0.0`;
}
