/*
 * Takes a page's call through the gateway's checks and hands it to `callApi`. The token comes from
 * cookies or, for pages of another site, from the query, and goes back the same way. Whether the
 * call succeeded and whether the token is renewed are decided separately, so an error response can
 * carry a new token.
 */
import { createHash } from "node:crypto";
import {
  corsHeaders,
  formOf,
  jsonOf,
  jsonp,
  type Marketplace,
  type ServiceRequest,
  siteOf,
} from "../../server/api.ts";
import { GatewayError } from "./api.ts";
import { callApi, errorResponse } from "./call-api.ts";
import { refusalOf } from "./refusals.ts";
import { type Token, type TokenStatus, Tokens } from "./tokens.ts";

/**
 * The cookies outlive the token's twenty minutes by far, so a visitor who returns after an hour is
 * told that the token expired, not that it is missing.
 */
const cookieMaxAgeSeconds = 7 * 86_400;

/** A page's request by JSONP, XHR or posted form: checks token and signature, and renews the token. */
export async function serveWebRequest(request: ServiceRequest, marketplace: Marketplace) {
  const { method, params, query, cookies, url } = request;
  if (method === "OPTIONS") return { headers: corsHeaders(request) };

  // `api` from the query replaces the one in the path, but the version is taken from the path
  // only.
  const { api = "", v = "" } = { ...params, ...(query.api && { api: query.api }) };
  const dataJson = (method === "POST" ? formOf(request) : query).data ?? "";
  const { origin } = request.headers;
  // Pages of other sites can't read the token cookies. They get the token as `c`, and send it back as that.
  const isCrossSite = !!origin && siteOf(origin) !== siteOf(url.host);
  // Without `c` the split gives one empty string and no seal, which `check` reports as "missing".
  const [value, seal] = isCrossSite ? (query.c ?? "").split(";") : [cookies._m_h5_tk, cookies._m_h5_tk_enc];
  // The secret behind the seals lives in this `Tokens` object. A token sealed by another instance,
  // such as one from before a restart, counts as expired.
  const tokens = marketplace.state(Tokens);
  const status = tokens.check({ value, seal });

  // The first error wins, and later checks don't run. A fault therefore shows whatever the token
  // is like, and the signature is compared only once the token has passed.
  const error =
    refusalOf(request, marketplace) ?? checkToken(status) ?? checkSignature(value, query, dataJson);
  const response = error
    ? errorResponse(api, v, error)
    : await callApi(marketplace, { api, v, data: jsonOf({ body: dataJson }), query, cookies });

  // A stale token, more than ten minutes old, has passed the check but goes on to the renewal, so
  // an active page doesn't run into expiry. The "oldToken" fault forces a renewal too, as a real
  // expiry would.
  if (status === "fresh" && request.fault?.refusal !== "oldToken") {
    return jsonp(query.callback, response, { headers: corsHeaders(request) });
  }
  const token = tokens.issue();
  const headers = {
    ...corsHeaders(request),
    "set-cookie": tokenCookies(token, marketplace.cookieDomain(request)),
  };
  return jsonp(
    query.callback,
    { ...response, ...(isCrossSite && { c: `${token.value};${token.seal}` }) },
    { headers },
  );
}

function checkToken(status: TokenStatus) {
  if (status === "missing") return new GatewayError("FAIL_SYS_TOKEN_EMPTY::令牌为空");
  // "EXOIRED" is how the gateway spells it.
  if (status === "expired") return new GatewayError("FAIL_SYS_TOKEN_EXOIRED::令牌过期");
  // "stale" and "fresh" both pass here; the difference matters only for the renewal.
  return undefined;
}

function checkSignature(token = "", { t, appKey, sign }: Record<string, string>, dataJson: string) {
  // For the token "abc_170", t 1, appKey 2 and data "{}" the signed text is "abc&1&2&{}". The data
  // must be the text as received, not parsed and rewritten. CRLF becomes LF because form posts
  // change line breaks.
  const signed = `${token.split("_")[0]}&${t}&${appKey}&${dataJson}`.replaceAll("\r\n", "\n");
  const isValid = sign === createHash("md5").update(signed).digest("hex");
  return isValid ? undefined : new GatewayError("FAIL_SYS_ILLEGAL_ACCESS::非法请求");
}

const tokenCookies = ({ value, seal }: Token, domain: string) =>
  [`_m_h5_tk=${value}`, `_m_h5_tk_enc=${seal}`].map(
    (cookie) => `${cookie};Path=/;Domain=${domain};Max-Age=${cookieMaxAgeSeconds}`,
  );
