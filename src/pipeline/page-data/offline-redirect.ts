import { callBridge } from "../../shared/call-bridge";
import { mallHomeHost } from "../../shared/settings/sites";
import type { PageDocument } from "../shared/page-data";
import { page } from "./page-globals";

/** The page that takes the place of one whose time is over; nothing while it runs. */
export function successorOf({ pageInfo }: PageDocument, address = location.href): string | undefined {
  const { pageStatus, ignoreOfflineStatus, offlineUrl, $act } = pageInfo ?? {};
  if (pageStatus !== "over" || ignoreOfflineStatus === true) return;
  if (address.includes("zvh_preview=offline") || page.__systemPreviewEnv === "maintain") return;
  return offlineUrl || $act?.offlineUrl || `${location.protocol}//${mallHomeHost}/`;
}

/** Sends the visitor on when the page's time is over. */
export function leaveIfOffline(document: PageDocument) {
  const url = successorOf(document);
  if (!url) return;
  const replace = () => location.replace(url);
  if (!document.pageInfo!.popBeforeOpenOffline) return replace();
  callBridge("BZQNative", "openWindow", { url, popBeforeOpen: true }, undefined, replace);
}
