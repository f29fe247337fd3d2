/*
 * Plays the gateway for calls from web pages. A request is matched by path, its token is read from
 * cookies or query, and then it is either refused or passed to `answerCall`. Both outcomes become
 * one `result` object, to which a new token may be added before it is written as JSON or JSONP.
 * Anything added to the answer must therefore be set before `result` is turned into text.
 */
import { createHash } from "node:crypto";
import { fromLocalHost, toLocalHosts } from "../../build/local-hosts.ts";
import { answerCall, Refused } from "../gateway/api.ts";
import { refuse } from "../gateway/refusals.ts";
import { checkToken, issueToken, type Token } from "../gateway/token.ts";
import { visitorOf } from "../gateway/visitor.ts";
import type { Answer, Call, Service } from "../service.ts";

/**
 * The API gateway, at `/h5/<api>/<version>/` on any host: pages compose its name themselves.
 * Checks token and signature, answers JSONP, JSON and posted forms, and hands out new tokens.
 */
export const service: Service = {
  hosts: ["*"],
  async handle(call, { localNames, port }) {
    // Both parts and the closing slash are required. Without a match the names stay undefined and
    // the request is left unanswered here.
    const [, api, v] = /^\/h5\/([\w.]+)\/([^/]+)\/$/.exec(call.url.pathname) ?? [];
    if (!api || !v) return undefined;
    if (call.method === "OPTIONS") return { headers: openTo(call) };

    const query = Object.fromEntries(call.url.searchParams);
    // The text is kept unparsed because the signature covers it character by character. Parsing
    // and writing it again could change spaces or the order of members.
    const data = (call.method === "POST" ? new URLSearchParams(call.body).get("data") : query.data) ?? "";
    const { origin } = call.headers;
    // A request without an Origin header counts as coming from the same site, so its token is
    // looked for in the cookies.
    const isForeign = !!origin && siteOf(origin) !== siteOf(call.url.host);
    const token = isForeign ? readForeignToken(query.c) : tokenOfCookies(call);
    const state = checkToken(token);

    // A refusal that was asked for comes before the real checks, so it shows even when the token
    // is missing or the signature is wrong.
    const wish = call.refusal && refuse(call.refusal, String(call.headers.referer ?? ""), query);
    const refusal = wish ?? checkCall(state, token, query, data);
    // An `api` in the query takes precedence over the one in the path; the version comes from the
    // path alone.
    const name = query.api ?? api;
    const result: Record<string, unknown> = refusal
      ? { api: name, v, ret: [refusal.ret], data: refusal.data, ...refusal.rest }
      : await answerCall({ api: name, v, data }, { ...visitorOf(call), params: query });

    const headers: NonNullable<Answer["headers"]> = openTo(call);
    // This also runs for refused calls, which is how a visitor gets a first token: the call
    // without one fails, but its answer carries what is needed to sign a second try. A foreign
    // page gets the token in the body as `c` as well.
    if (state !== "good" || call.refusal === "oldToken") {
      const fresh = issueToken();
      if (isForeign) result.c = `${fresh.text};${fresh.seal}`;
      const site = siteOf(call.url.host);
      const domain = localNames ? toLocalHosts(site, port) : site;
      headers["set-cookie"] = [`_m_h5_tk=${fresh.text}`, `_m_h5_tk_enc=${fresh.seal}`].map(
        (cookie) => `${cookie};Path=/;Domain=${domain};Max-Age=604800`,
      );
    }
    const json = JSON.stringify(result);
    // Only a callback made of word characters and "$" is called. With any other name the answer is
    // plain JSON.
    return query.callback && /^[\w$]+$/.test(query.callback)
      ? { type: "js", body: ` ${query.callback}(${json})`, headers }
      : { type: "json", body: json, headers };
  },
};

function checkCall(
  state: string,
  { text = "" }: Partial<Token>,
  query: Record<string, string>,
  data: string,
) {
  // The token's state is judged before the signature, since a signature made with a missing or old
  // token says nothing useful. The caller sees the reason that a new token can cure.
  if (state === "missing") return new Refused("FAIL_SYS_TOKEN_EMPTY::令牌为空");
  if (state === "old") return new Refused("FAIL_SYS_TOKEN_EXOIRED::令牌过期");
  // Only the part of the token before "_" is signed: token "abc_170", t 1, appKey 2 and data "{}"
  // give "abc&1&2&{}". Posted forms turn line breaks into CRLF, so these are reduced to LF to
  // match what the page signed.
  const signed = `${text.split("_")[0]}&${query.t}&${query.appKey}&${data}`.replaceAll("\r\n", "\n");
  const sign = createHash("md5").update(signed).digest("hex");
  return query.sign === sign ? undefined : new Refused("FAIL_SYS_ILLEGAL_ACCESS::非法请求");
}

/** The domain of a host or an origin, by the deployment's name. */
const siteOf = (host: string) =>
  fromLocalHost(host.replace(/^.*\/\//, ""))
    .split(".")
    .slice(-2)
    .join(".");

const tokenOfCookies = ({ cookies }: Call): Partial<Token> => ({
  text: cookies._m_h5_tk,
  seal: cookies._m_h5_tk_enc,
});

/** Pages of other sites carry the token in the query, as an answer has given it to them. */
function readForeignToken(c = ""): Partial<Token> {
  const [text, seal] = c.split(";");
  return { text, seal };
}

/**
 * Browsers reject "*" for requests with credentials, so the caller's own origin is repeated
 * whenever it is sent.
 */
function openTo({ headers }: Call) {
  return {
    "access-control-allow-origin": String(headers.origin ?? "*"),
    "access-control-allow-credentials": "true",
    "access-control-allow-headers": String(headers["access-control-request-headers"] ?? "*"),
  };
}
