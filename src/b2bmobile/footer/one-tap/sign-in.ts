import { withTimeout } from "../../../shared/async/with-timeout";
import { oneTapSignInHost } from "../../../shared/settings/b2b";
import { secureScheme } from "../../../shared/settings/url-parts";
import { asRecord, asString, isObject } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { joinQuery } from "../../common/pairs";
import { endTurn, handlerDot, type Provider, requestTimeoutMs, setLoading, toast } from "./helpers";

interface SignIn {
  provider: Provider;
  /** The provider's proof of who the visitor is. */
  code: string;
  /** What the provider adds to the request's state, and to its query. */
  state: object;
  params: object;
  needRedirect: string[] | undefined;
  /** The site wants more of the visitor, on the page at this URL. */
  finish(url: string): void;
}

async function request({ provider, code, state, params }: SignIn) {
  const common = { appName: "trdq", appEntrance: "trdq_h5", action: "window", lang: "en_US", isMobile: true };
  const query = joinQuery({
    checkLogin: false,
    type: `${provider}_one_tap`,
    authuser: 1,
    prompt: "none",
    code,
    state: btoa(JSON.stringify({ ...common, ...state })),
    ...params,
  });
  const url = `${secureScheme}//${oneTapSignInHost}/one_tap_oauth_sign.do?${query}`;
  const response = await fetch(url, { credentials: "include" });
  return response.ok ? response.text() : undefined;
}

/** The response holds the outcome as JSON within JSON. Nothing if either is unreadable. */
function parseResponse(text: string) {
  const response = parseJson(text);
  const outcome = isObject(response) && (response.result ? parseJson(response.result) : {});
  return isObject(outcome) ? { response: asRecord(response), outcome } : undefined;
}

const cutQuery = (text: string) => text.replace(/[?#][\s\S]*/, "");

/** The response for the log: the query of `redirectUrl` may hold the ticket of a half-finished sign-in. */
function withoutTicket(text: string) {
  const parsed = parseResponse(text);
  if (!parsed) return cutQuery(text);
  const { response, outcome } = parsed;
  if (!outcome.redirectUrl) return text;
  const result = JSON.stringify({ ...outcome, redirectUrl: cutQuery(asString(outcome.redirectUrl)) });
  return JSON.stringify({ ...response, result });
}

function handleResponse(text: string, { provider, needRedirect = [], finish }: SignIn) {
  if (text) handlerDot(`${provider}LoginRes`, provider, withoutTicket(text));
  const outcome = parseResponse(text)?.outcome;
  if (!outcome) handlerDot(`${provider}LoginResError`, provider);
  const { result, desc, redirectUrl } = outcome ?? {};
  const url = asString(redirectUrl);
  const isUnfinished = result === "fail" && needRedirect.includes(asString(desc));
  if (isUnfinished && /^(https?:)?\/\//i.test(url)) finish(url);
  else toast(result === "success" ? "Success" : "System error");
}

/** Hands the provider's proof to the site. However that ends, the mask goes and the popup queue moves on. */
export async function signIn(options: SignIn) {
  const { provider } = options;
  const response = request(options).catch(() => undefined);
  const timely = await withTimeout(response, requestTimeoutMs, () => undefined);
  setLoading(false);
  endTurn();
  if (timely === undefined) handlerDot(`${provider}LoginResError`, provider);
  // A late response still counts: its cookies may have signed the visitor in.
  const text = await response;
  if (text !== undefined) handleResponse(text, options);
}
