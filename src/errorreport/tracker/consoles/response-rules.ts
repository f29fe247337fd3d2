import { hasOwn, type UnknownRecord } from "../../../shared/values/objects";

/** The error code and message of a failed call; nothing for a success. */
type Rule = (response: UnknownRecord) => false | [errorCode: unknown, message: unknown];

const unknownCode = 9999;

const appAnalytics: Rule = ({ result, code, status, msg }) =>
  result !== "success" && result !== "ok" && code !== 200 && status !== 200 && status !== true && [-1, msg];
const adTracking: Rule = ({ ec, f }) => ec !== 0 && [-1, f];

/** How each product's API says that a call failed. */
const rules: Record<string, Rule> = {
  "Kelv-web": ({ data, code, msg }) => !data && [code || unknownCode, msg],
  "pulvo-3": ({ status, code, msg }) => !status && [code || unknownCode, msg],
  "kelv-app-morvel": appAnalytics,
  kelvapp: appAnalytics,
  "merovo-apptrack": adTracking,
  "merovo-unitrack": adTracking,
  glimra: ({ status, msg }) => status !== 200 && [status || unknownCode, msg],
};

/** The API plugin's `evaluate` for a product. It throws on what is no JSON, which the plugin takes for a success. */
export const responseJudge = (pid: string) => (body: unknown) => {
  const response: UnknownRecord = JSON.parse(String(body));
  const failure = hasOwn(rules, pid) && rules[pid]!(response);
  if (!failure) return undefined;
  const [errorCode, message] = failure;
  return { errorCode, msg: message || "接口出错(Trevik)", traceId: response.traceId || "" };
};
