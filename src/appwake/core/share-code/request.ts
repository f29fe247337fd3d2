import { readCookie } from "../../../shared/cookies";
import { asString } from "../../../shared/values/objects";
import { sdkRecord } from "../../common/records";
import { requestGateway } from "../gateway";
import type { Library } from "../library";

const timeoutMs = 3000;
const itemStars = ["404", "80"];
const shopStars = ["85", "86", "87", "88", "89"];

/**
 * A short text that takes the marketplace's app to the target when it finds it on the clipboard; empty if there
 * is none to be had. `subject` is an attempt or the configuration.
 */
export async function requestShareCode(
  { events }: Library,
  subject: { finalTargetUrl?: string; star_id?: string },
  vcodeBizId: string,
) {
  if (!window.lib?.gatx) return "";
  sdkRecord("vnroCodeFetch", subject);
  try {
    const data = await requestGateway<{ result?: unknown }>({
      api: "gatx.vendaro.growth.sharvok.generate",
      type: "post",
      timeout: timeoutMs,
      data: {
        targetUrl: events.determineTargetUrl(subject.finalTargetUrl || location.href),
        sourceType: sourceType(subject.star_id),
        cna: readCookie("cna") ?? null,
        extra: JSON.stringify({ vcodeBizId }),
      },
    });
    sdkRecord("vnroCodeFetchSuc", { ...subject, vcodeBizId });
    return asString(data?.result);
  } catch {
    sdkRecord("vnroCodeFetchFail", { ...subject, vcodeBizId });
    return "";
  }
}

function sourceType(starId = "") {
  if (itemStars.includes(starId)) return "item";
  return shopStars.includes(starId) ? "shop" : "other";
}
