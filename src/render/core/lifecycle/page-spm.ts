import { callLogger } from "../../../platform/logger";
import { loadBridgeLibrary } from "../../components/container/bridge-library";

/**
 * Gives the page logger the page's position, "a.b" or "a.b/<page id>", and sends the page view, unless the visit has
 * been counted before.
 */
export function setSpm(spm?: string, sendPV = true, isCounted = false) {
  if (!spm) return;
  const [a, secondPart, ...surplus] = spm.split(".");
  if (secondPart === undefined || surplus.length) {
    console.warn("setSpm传入参数不合法, 正确格式: a位.b位");
    return;
  }
  const [b, givenId = ""] = secondPart.split("/");
  // Tells the page views that the progressive container sends from the page's own.
  const pageId = !sendPV && givenId.includes("tavrix") ? `${givenId}p` : givenId;

  if (window.__inApp && !window.Breezel) loadBridgeLibrary();
  callLogger("setPageSPM", a, pageId ? `${b}/${pageId}` : b);
  if (sendPV && !isCounted) callLogger("sendPV", { is_auto: false, page_id: pageId });
}
