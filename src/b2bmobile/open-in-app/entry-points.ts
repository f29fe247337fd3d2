// What opens the app besides the widgets: the page's own app elements, and the page itself as it loads.

import { adClickProxyLabel } from "../../shared/settings/b2b";
import { navigate } from "../../shared/urls/safe-url";
import { encodeText } from "../../shared/values/text-encoding";
import { type EvokeOptions, lacksProductId, onAppElementTap, webLinkOf } from "../app-links/app-elements";
import { buildPrepage } from "../app-links/glimpsa";
import { downloadLogKey } from "../common/log";
import type { Page } from "../common/page";
import { separatorFor } from "../common/pairs";
import { countInSession, sessionNumber } from "../common/storage";
import { buildTargetUrl } from "./links";
import { recordEvoke, recordOffer } from "./tracker";
import type { AutoEvokeConfig, Gourd, Plugin } from "./types";

const listItemTimeoutMs = 1000;
const storeVisitsKey = "session-auto-evoke";

function goToWebPage(gourd: Gourd, { href, wakeupNeedLogin }: EvokeOptions, prepage: string) {
  if (!href) return;
  const link = webLinkOf(href, wakeupNeedLogin);
  const pair = prepage && `${separatorFor(link)}prepage1=${encodeText(prepage)}`;
  // The proxy's link ends in the encoded URL of its target.
  const destination = link + (link.includes(adClickProxyLabel) ? encodeText(pair) : pair);
  const module = encodeText(location.href);
  recordEvoke(gourd, { key: downloadLogKey, module, action: "goDetail", extra: encodeText(destination) });
  navigate(destination);
}

/** Tries the app for a list item. The page moves on either way, so that the visitor finds the item on return. */
function listAwaken(gourd: Gourd, page: Page, options: EvokeOptions, targetUrl: string) {
  const { ck, href } = options;
  if (!gourd.getMergeConfig().list_awaken.enabled) {
    navigate(href);
    return;
  }
  const prepage = buildPrepage(page, ck, options.page);
  const moveOn = () => goToWebPage(gourd, options, prepage);
  const callBack = { success: moveOn, fail: moveOn };
  gourd.callApp({ targetUrl, ck, hasInstall: false, timeout: listItemTimeoutMs, callBack });
}

function openAppElement(gourd: Gourd, page: Page, options: EvokeOptions) {
  const { ck, schemaParams = "", cancel } = options;
  if (lacksProductId(options)) return recordOffer(gourd, "errorPageParams", ck, schemaParams);
  const targetUrl = buildTargetUrl(page, gourd.getMergeConfig().pageId, ck, options.page, schemaParams);
  recordOffer(gourd, cancel ? "cancel" : "download", ck, targetUrl);
  if (cancel) return;
  if (ck === "list_awaken") listAwaken(gourd, page, options, targetUrl);
  else gourd.callApp({ ck, targetUrl, hasInstall: true });
}

export const evokeByLinks: Plugin = (gourd, page) =>
  gourd.on("ready", ({ evokeByLinks }) => {
    if (evokeByLinks) onAppElementTap((options) => openAppElement(gourd, page, options));
  });

export function autoEvoke(gourd: Gourd, { targetUrl, hasInstall, maxExecutionCount = 0 }: AutoEvokeConfig) {
  // It may stand anywhere in the address, also after the "#".
  if (location.href.includes("not_auto_evoke=true")) return;
  const ck = "wap_auto_evoke";
  const isBelowLimit = sessionNumber(storeVisitsKey) < maxExecutionCount;
  if (isBelowLimit) countInSession(storeVisitsKey);
  recordEvoke(gourd, { key: downloadLogKey, action: "download", ck });
  gourd.callApp({ ck, targetUrl, hasInstall: isBelowLimit && hasInstall });
}
