/** The page's window; the native engine has none. */
export const getWindow = (): any => (typeof window === "undefined" ? undefined : window);

export const getQueryString = (): string => getWindow()?.location.search.slice(1) ?? "";

/** A value of the page's query; "+" stays, and old `%uXXXX` forms are understood. */
export function getQuery(name: string): string {
  for (const pair of getQueryString().split("&")) {
    const [key, value = ""] = pair.split("=");
    if (key === name) return unescape(value);
  }
  return "";
}

const others = /Array|Function|Date|RegExp|Error|Number|String|Boolean/;

/** True for objects that hold members: no list, function, date, expression, error or boxed value. */
export const isObject = (value: unknown): value is Record<string, any> =>
  typeof value === "object" && value !== null && !others.test(Object.prototype.toString.call(value));

const checkConsole = () => typeof console !== "undefined";

/** Everything that the client swallows is told here. */
export function log(value: unknown) {
  if (value && checkConsole()) console.log("[pcom-dynamic]", value);
}

/** Parameters that the page forces into every slot request win over the request's own. */
export function mergeGlobalDynamicParamsToParams(context: unknown, params: Record<string, any>) {
  if (!isObject(context)) return params;
  return { ...params, ...(context.forceDynamicParams ?? context.$mosaiko?.forceDynamicParams) };
}
