import { isObject } from "../../../shared/values/objects";
import { appendMetaInfo, objectSetting, setMetaInfo } from "../core/meta-info";
import { logToConsole } from "../core/state";

/** Holds the parameters of page views: lasting ones, and those for the next page view. */
const key = "statora-cpvdata";

/** The properties of the next page view, each with the lasting value that it stands in for, if there is one. */
const next = new Map<string, { value: unknown; lasting: unknown }>();

export function updatePageProperties(properties: unknown) {
  if (!isObject(properties)) {
    logToConsole("warning: typeof updatePageProperties's params must be object");
    return;
  }
  const others = { ...properties };
  const pageName = others.pageName ?? others._page;
  delete others.pageName;
  delete others._page;
  if (pageName) setMetaInfo("statora-pagename", pageName);
  const lasting = lastingProperties();
  for (const [name, value] of Object.entries(others)) next.set(name, { value, lasting: lasting[name] });
  appendMetaInfo(key, others);
}

/** The next page view has them. */
export function forgetPageProperties() {
  if (!next.size) return;
  const lasting = lastingProperties();
  next.clear();
  setMetaInfo(key, lasting);
}

function lastingProperties() {
  const properties = { ...objectSetting(key) };
  for (const [name, { value, lasting }] of next) {
    // Any other value was set since, to last.
    if (properties[name] !== value) continue;
    if (lasting === undefined) delete properties[name];
    else properties[name] = lasting;
  }
  return properties;
}
