// Where the cart's count comes from: the cookie `mt`, the cart service for members, the counter for guests.
import { pageFramework } from "../../../platform/tessel/page-framework";
import { cancelScript } from "../../../shared/network/script-element";
import { marketplaceCartHost } from "../../../shared/settings/mall";
import { counterHosts } from "../../../shared/settings/top-bar";
import { unparam } from "../../../shared/urls/unparam";
import { asRecord, asString } from "../../../shared/values/objects";
import { getCookie, isLogin, setCookie } from "../util/cookies";
import { getHost, isDaily, isHttps, pageConfig } from "../util/environment";
import { jsonp } from "../util/requests";

const cookieDays = 7;
/** Whose count the cookie holds. */
const owners = { guest: 0, member: 1 };

export const cartAppId = () => Number.parseInt(asString(pageConfig().appId), 10);

/** `mt` is a query string. Its pair `ci` is "<count>_<owner>", or one negative number when the cart is off. */
export function readStoredCount() {
  const separator = asRecord(asRecord(window).userCookie).version === "2" ? "&amp;" : "&";
  const { ci, cp } = unparam(getCookie("mt"), separator);
  const fields = asString(ci).split("_");
  const [count = Number.NaN, owner = Number.NaN] = fields.map((field) => Number.parseInt(field, 10));
  const otherFields = cp ? `${separator}cp=${cp}` : "";
  return { count, owner, isOff: fields.length === 1 && count < 0, otherFields };
}

type StoredCount = ReturnType<typeof readStoredCount>;

let latestRequest: HTMLElement | undefined;

/** Finds the count. What an earlier call still waits for is dropped: it may be another visitor's. */
export function findCount(stored: StoredCount, show: (count: unknown) => void) {
  if (latestRequest) cancelScript(latestRequest);
  const visitorId = getCookie("t");
  if (isLogin()) {
    if (stored.owner === owners.member) show(stored.count);
    else askCartService();
  } else if (!visitorId) show(0);
  else if (stored.count >= 0) show(stored.count);
  else askCounter(visitorId, stored, show);
}

function askCartService() {
  const appId = cartAppId();
  const query = `callback=VNDQ.Global.setCartNum&t=${Date.now()}${appId ? `&appid=${appId}` : ""}`;
  latestRequest = pageFramework().getScript(`//${marketplaceCartHost}/top_cart_quantity.htm?${query}`);
}

function askCounter(visitorId: string, stored: StoredCount, show: (count: unknown) => void) {
  const host = counterHosts[isDaily() ? "test" : isHttps() ? "secure" : "plain"];
  const key = `TCART_234_${visitorId}_q`;
  latestRequest = jsonp(`//${host}/counter6`, { keys: key, t: Date.now() }, (response) => {
    if (!pageFramework().isEmptyObject(response)) {
      const count = asRecord(response)[key];
      const owner = stored.owner >= 0 ? stored.owner : owners[isLogin() ? "member" : "guest"];
      show(count);
      setCookie("mt", `ci=${count}_${owner}${stored.otherFields}`, cookieDays, getHost(), "/");
    } else if (isLogin()) askCartService();
  });
}
