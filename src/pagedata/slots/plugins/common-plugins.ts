// The plugins that both generations of slot clients have.
import { deviceOneId } from "../../../shared/device-one-id";
import { globalScope } from "../../../shared/runtime";
import type { UnknownRecord } from "../../../shared/values/objects";
import { getQuery, getWindow, log } from "../page-helpers";

interface Arguments {
  config: { params?: UnknownRecord; directUseBackup?: boolean };
}

/** Parameters that a plugin adds never replace those of the caller. */
export function addParams({ config }: Arguments, getParams: () => UnknownRecord) {
  // Without a window `getParams` isn't even called, so the callbacks may use page globals such as
  // `location`.
  if (getWindow()) config.params = { ...getParams(), ...config.params };
}

function queryParams(...names: string[]) {
  const params: Record<string, string> = {};
  for (const name of names) {
    // A missing name and an empty value both read as "", and neither becomes a parameter:
    // "debug=&customUserId=7" gives only `customUserId`.
    const value = getQuery(name);
    if (value) params[name] = value;
  }
  return params;
}

export function userId(args: Arguments, onError = log) {
  addParams(args, () => deviceOneId(queryParams("_oneId", "orvqdeviceid"), onError));
}

export function debugParams(args: Arguments, ...names: string[]) {
  addParams(args, () => queryParams(...names));
}

export function bottom({ config }: Arguments) {
  // The flag can only switch the fallback on; a caller's own `directUseBackup` stays when it is
  // unset.
  if (globalScope.$mosaiko?.forceWholePageUseBackup) config.directUseBackup = true;
}

export function utcp(args: Arguments) {
  addParams(args, () => ({ curPageUrl: encodeURIComponent(location.href) }));
}
