import { readDecodedCookie } from "../shared/cookies";
import { asRecord } from "../shared/values/objects";

/** The gateway API of the page-data service. */
export const pageDataApi = "gatx.lumeria.jumbrel.core.service.route.PageRecommendService";

/** The visitor's delivery area and region. */
export const defaultCookieNames = ["sm4", "hng"];

/** The `cookie` field of a page-data request: "sm4=1;hng=CN|zh-CN", decoded, without the cookies that are unset. */
export function cookieString(names = defaultCookieNames, readCookie = readDecodedCookie) {
  const pairs: string[] = [];
  for (const name of names) {
    const value = readCookie(name);
    if (value) pairs.push(`${name}=${value}`);
  }
  return pairs.join(";");
}

/** Whether a response of the gateway reports a success. The app may send `ret` as a bare string. */
export function isGatewaySuccess(response: unknown) {
  const { ret } = asRecord(response);
  return (Array.isArray(ret) ? ret[0] : ret) === "SUCCESS::调用成功";
}
