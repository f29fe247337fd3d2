// Puts what the service says about tracking and plugins into the modules' data, where the modules look for it.

import { commaList } from "../../shared/values/flags";
import {
  asRecord,
  asString,
  isObject,
  isPlainObject,
  type UnknownRecord,
  valueAt,
} from "../../shared/values/objects";
import { generalLogKey } from "../page-document";
import type { Screen } from "../read-document";

/** Stands between the parts of a record's descriptor: log key, fields and method. */
export const descriptorSeparator = "-----";

const descriptorKeys = { _expose: "trackInfo", _click: "clickTrackInfo" };

/** Adds each module's parameters to the exposure record of the module and the click records of its items. */
export function mergeTrackMap({ trackMap, data }: Screen) {
  for (const [moduleId, params] of Object.entries(asRecord(trackMap))) {
    const moduleData = valueAt(data, moduleId);
    if (moduleId.includes("$") || !isObject(params) || !isObject(moduleData)) continue;
    mergeTrackinfo("_expose", params, moduleData);
    for (const member of Object.values(moduleData)) {
      const items: unknown[] = Array.isArray(member) ? member : [member];
      for (const item of items.filter(isPlainObject)) mergeTrackinfo("_click", params, item);
    }
  }
}

/** `params[kind]` names the parameters that go into this kind of record. */
function mergeTrackinfo(kind: keyof typeof descriptorKeys, params: UnknownRecord, target: UnknownRecord) {
  const trackParams = asRecord(target.trackParams);
  target.trackParams = trackParams;
  const pairs = commaList(params[kind])
    .filter((name) => params[name])
    .map((name) => `${name}=${params[name]}`);
  if (!pairs.length) return;
  const key = descriptorKeys[kind];
  const descriptor = asString(target[key]) || generalLogKey;
  const [logKey, fields, method = ""] = descriptor.split(descriptorSeparator);
  const allFields = [fields, ...pairs].filter(Boolean).join("&");
  target[key] = trackParams[key] = [logKey, allFields, method].join(descriptorSeparator);
}

/** Stores each plugin's data for a module in that module's data, under the plugin's name. */
export function mergePluginData(screen: Screen, isWanted: (moduleId: string) => boolean) {
  for (const [name, byModule] of Object.entries(asRecord(screen.plugins))) {
    for (const [moduleId, pluginData] of Object.entries(asRecord(byModule))) {
      if (!isWanted(moduleId)) continue;
      const trackParams = valueAt(screen.trackMap, moduleId);
      if (trackParams && isObject(pluginData)) pluginData.trackParams = trackParams;
      screen.data ??= {};
      screen.data[moduleId] = Object.assign(asRecord(valueAt(screen.data, moduleId)), { [name]: pluginData });
    }
  }
}
