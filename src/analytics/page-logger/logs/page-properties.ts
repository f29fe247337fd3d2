import { isObject } from "../../../shared/values/objects";
import { appendMetaInfo, objectSetting, setMetaInfo } from "../core/meta-info";
import { logToConsole } from "../core/state";

/** Holds the parameters of page views: lasting ones, and those for the next page view. */
const key = "statora-cpvdata";

/** For each property of the next page view, the lasting value that it stands in for, if there is one. */
const lasting = new Map<string, unknown>();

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
  const present = objectSetting(key);
  for (const name of Object.keys(others)) if (!lasting.has(name)) lasting.set(name, present[name]);
  appendMetaInfo(key, others);
}

/** The next page view has them. */
export function forgetPageProperties() {
  if (!lasting.size) return;
  const rest = { ...objectSetting(key) };
  for (const [name, value] of lasting) {
    if (value === undefined) delete rest[name];
    else rest[name] = value;
  }
  lasting.clear();
  setMetaInfo(key, rest);
}
