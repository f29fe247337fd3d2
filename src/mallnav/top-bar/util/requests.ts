import type { LoadOptions } from "../../../platform/modules/get-script";
import { pageFramework } from "../../../platform/tessel/page-framework";
import { attempt } from "../../../shared/guarded";
import { globalsByName } from "../../../shared/runtime";
import { barLogChecksums } from "../../../shared/settings/top-bar";
import { appendQuery } from "../../../shared/urls/query";
import { encodeText } from "../../../shared/values/text-encoding";

type OnResponse = (response: unknown) => void;

/** There is no timeout, and the callback stays on the window: a response counts however late it is. */
export function jsonp(
  url: string,
  data?: object | OnResponse,
  callback?: OnResponse,
  options: LoadOptions & { callbackName?: string } = {},
) {
  const { guid, param, getScript } = pageFramework();
  const name = options.callbackName || guid("jsonp");
  const hasData = typeof data !== "function";
  globalsByName[name] = hasData ? callback : data;
  const query = hasData && data ? param(data) : "";
  return getScript(appendQuery(appendQuery(url, query), `callback=${name}&t=${Date.now()}`), options);
}

/** Records an action of the visitor with the page that it happened on, if that has a logger. */
export function recordAction(logkey: keyof typeof barLogChecksums) {
  const gokey = `url=${encodeText(location.host + location.pathname)}`;
  attempt(() => window.tallyx?.record?.(logkey, "", gokey, barLogChecksums[logkey]));
}
