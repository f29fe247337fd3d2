import { readDecodedCookie } from "../shared/cookies";

/** The gateway API of the page-data service. */
export const pageDataApi = "gatx.lumeria.jumbrel.core.service.route.PageRecommendService";

/** The `cookie` field of a page-data request: "sm4=1;hng=CN|zh-CN", decoded, without the cookies that are unset. */
export function cookieString(names = ["sm4", "hng"]) {
  const pairs: string[] = [];
  for (const name of names) {
    const value = readDecodedCookie(name);
    if (value) pairs.push(`${name}=${value}`);
  }
  return pairs.join(";");
}
