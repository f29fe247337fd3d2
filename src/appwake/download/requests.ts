import { requestJsonp } from "../../shared/network/jsonp";
import { mallMobileApiHost } from "../../shared/settings/app-wake";
import { mallHomeHost } from "../../shared/settings/sites";
import { appendQuery, decodeSafely } from "../../shared/urls/query";
import { asRecord, asString } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";

const timeoutMs = 4000;

/** Both services call the same function, so only one request may be under way. */
async function request(url: string, queryText: string) {
  // The visitor's link must not name the function that the response calls.
  const pairs = queryText
    .split("&")
    .filter((pair) => pair && decodeSafely(pair.replace(/=.*/, "")) !== "callback");
  const fullUrl = appendQuery(url, [...pairs, "callback=callback"].join("&"));
  return asRecord(await requestJsonp(fullUrl, "callback", { timeoutMs }));
}

/** A text that takes the freshly installed app to the link's target; empty if there is none. */
export async function requestDeepLinkToken(queryText: string) {
  const response = await request(`//${mallMobileApiHost}/mobile/api/deep_link_seed.do`, queryText);
  return asString(response.deep_link_token);
}

/** The package of a shop's own app. "Lastest" is how its callers spell it. */
export function getLastestSellerApp(
  shopId: string,
  ok: (url: string) => void,
  fail?: (code: string) => void,
) {
  request(`//${mallHomeHost}/getLatestDownload.do`, `shopId=${encodeText(shopId)}`).then(
    ({ code, downloadUrl }) => (code === 0 && downloadUrl ? ok(String(downloadUrl)) : fail?.("ERR_SYS")),
    () => fail?.("ERR_TIME_OUT"),
  );
}
